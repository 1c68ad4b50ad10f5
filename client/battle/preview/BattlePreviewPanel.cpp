#include "client/battle/preview/BattlePreviewPanel.h"

#include "client/battle/preview/BattleChampionAndTankInfo.h"
#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattleLineSlot.h"
#include "client/battle/preview/BattlePreviewBackgroundController.h"
#include "client/battle/preview/BattlePreviewHeader.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<BattlePreviewPanel> registered;

namespace {

constexpr std::size_t LinesOfWholeBattle = 10;

bool IsOpenedInFull(const PanelConfig& config) {
    return config.Is<BattlePreviewPanel::Config>() && !config.As<BattlePreviewPanel::Config>().IsPreview;
}

class BattlePreviewIsFullScreenCondition : public IsFullScreenCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsOpenedInFull(config); }
};
const Registered<BattlePreviewIsFullScreenCondition> isFullScreen;

class BattlePreviewShowBottomMenuCondition : public ShowBottomMenuCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsOpenedInFull(config); }
};
const Registered<BattlePreviewShowBottomMenuCondition> showsBottomMenu;

}  // namespace

void BattlePreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    if (config.As<Config>().BattleId != _config.BattleId) HideArrows();
    _config = config.As<Config>();
    _isPreviewSwitch->SetState(_config.IsPreview);
    _dataUpdates.clear();
    Redraw();
    if (LinesOrderOf(ShownBattle().get()).size() < LinesOfWholeBattle) _loading->SetState(true);

    // Not once the player has gone on to a line: that screen has said by then what it listens to.
    GameServices::Game()->BattleActions.GetBattle(
        _config.BattleId, _config.AddObserver,
        LateUntilDisabled([this] { GameServices::Game()->BattleActions.ListenToBattleAllLines(_config.BattleId); }));
}

void BattlePreviewPanel::Close() {
    GameServices::Game()->BattleActions.DeleteBattleObserver(_config.BattleId);
    GamePanel::Close();
}

void BattlePreviewPanel::RequestRefreshedData() {
    if (_config.AddObserver) GameServices::Game()->BattleActions.GetBattle(_config.BattleId, true);
}

bool BattlePreviewPanel::ShouldPlayMusic() const {
    const auto battle = ShownBattle();
    return battle && GameServices::GetCurrentTimestamp() < battle->Actions().GetEndTimestamp();
}

void BattlePreviewPanel::OnMySlotEnteredViewport(bool entered) {
    if (!_myLineSlot) return;
    const float y = _myLineSlot->Object().WorldPosition().Y;
    _topArrow->SetActive(!entered && y > 0);
    _bottomArrow->SetActive(!entered && y < 0);
}

void BattlePreviewPanel::OnEnable() {
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BattlePreviewPanel::Redraw)); });
    Listen<BattleActionEventData>([this](const BattleActionEventData& update) {
        if (update.Data.BattleId == _config.BattleId) _dataUpdates.push_back(update.Data);
    });
    _dataUpdates.clear();
    Redraw();
}

std::shared_ptr<const Bridge::Battle> BattlePreviewPanel::ShownBattle() const {
    return GameServices::Data()->BattleLog.GetBattle(_config.BattleId);
}

void BattlePreviewPanel::Redraw() {
    const auto battle = ShownBattle();
    const bool wasScrolled = BattleLineGroups::WasScrolled(_config.BattleId);
    _myLineSlot = _lines->Setup(battle.get(), _config.IsPreview, std::exchange(_dataUpdates, {}));
    _lines->ScrollOnceTo(_myLineSlot);
    if (_myLineSlot)
        _myLineSlot->OnEnteredViewport = Late(&BattlePreviewPanel::OnMySlotEnteredViewport);
    else
        HideArrows();

    _header->Setup(battle, GameServices::Data()->Player.GuildId.Value);
    _info->SetupIfOwn(battle);
    if (_backgroundController) _backgroundController->Setup(battle);
    if (!LinesOrderOf(battle.get()).empty()) LiftCover(wasScrolled);
}

// Otherwise a frame after the list has scrolled, so that nobody sees it jump.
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
