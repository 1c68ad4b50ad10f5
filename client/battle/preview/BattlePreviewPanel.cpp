#include "client/battle/preview/BattlePreviewPanel.h"

#include "client/battle/preview/BattleChampionAndTankInfo.h"
#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattleLineSlot.h"
#include "client/battle/preview/BattlePreviewBackgroundController.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattlePreviewPanel> registered;

void BattlePreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    if (config.As<Config>().BattleId != Shown().BattleId) HideArrows();
    BattlePreviewPanelBase::Setup(config, tabIndex);
}

bool BattlePreviewPanel::ShouldPlayMusic() const {
    const auto battle = ShownBattle();
    return battle && !battle->Actions().HasEnded(GameServices::GetCurrentTimestamp());
}

void BattlePreviewPanel::OnMySlotEnteredViewport(bool entered) {
    if (!_myLineSlot) return;
    const float y = _myLineSlot->Object().WorldPosition().Y;
    _topArrow->SetActive(!entered && y > 0);
    _bottomArrow->SetActive(!entered && y < 0);
}

void BattlePreviewPanel::ShowBattle(const std::shared_ptr<const Bridge::Battle>& battle,
                                    std::span<const BattleData> updates) {
    const bool wasScrolled = BattleLineGroups::WasScrolled(Shown().BattleId);
    _myLineSlot = _lines->Setup(battle.get(), Shown().IsPreview, updates);
    _lines->ScrollOnceTo(_myLineSlot);
    if (_myLineSlot)
        _myLineSlot->OnEnteredViewport = Late(&BattlePreviewPanel::OnMySlotEnteredViewport);
    else
        HideArrows();

    _info->SetupIfOwn(battle);
    if (_backgroundController) _backgroundController->Setup(battle);
    if (!LinesOrderOf(battle.get()).empty()) LiftCover(wasScrolled);
}

// Unless `atOnce`, the cover goes a frame after the list has scrolled, so that nobody sees the list jump.
void BattlePreviewPanel::LiftCover(bool atOnce) {
    if (_loading->State() != 1) return;
    if (atOnce)
        _loading->SetState(false);
    else if (!_lifting.IsRunning())
        RunUntilDisabled(_lifting, AfterFrames(2, [this] { _loading->SetState(false); }));
}

void BattlePreviewPanel::HideArrows() {
    _topArrow->SetActive(false);
    _bottomArrow->SetActive(false);
}

}  // namespace Velmora
