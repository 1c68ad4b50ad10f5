#include "client/battle/preview/BattlePreviewPanelBase.h"

#include "client/battle/ObservedBattle.h"
#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattlePreviewHeader.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

using Config = BattlePreviewPanelBase::Config;

constexpr std::size_t LinesOfWholeBattle = 10;

bool IsOpenedInFull(const PanelConfig& config) { return config.Is<Config>() && !config.As<Config>().IsPreview; }

class BattlePreviewIsFullScreenCondition : public IsFullScreenCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsOpenedInFull(config); }
};
const Registered<BattlePreviewIsFullScreenCondition> isFullScreen;

class BattlePreviewShowBottomMenuCondition : public ShowBottomMenuCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsOpenedInFull(config); }
};
const Registered<BattlePreviewShowBottomMenuCondition> showsBottomMenu;

}  // namespace

void BattlePreviewPanelBase::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    _isPreviewSwitch->SetState(_config.IsPreview);
    _dataUpdates.clear();
    Redraw();
    if (!IsBattleLoaded()) _loading->SetState(true);

    // Nothing is asked for once the player has gone on to a line: by then that screen has said what it listens to.
    AskForBattle(Late([this](bool isGone) {
        if (!isGone) return GameServices::Game()->BattleActions.ListenToBattleAllLines(_config.BattleId);
        if (_config.IsPreview) ErrorNotifier::ShowAlert("T_LINE_FORGOTTEN");  // the schedule still had it
    }));
}

void BattlePreviewPanelBase::AskForBattle(Callback<bool> onFinish) {
    const auto answered = [this, onFinish](bool isAnswered) {
        const bool isGone = isAnswered && !ShownBattle();  // the server has forgotten it
        onFinish(isGone);
        if (isGone) CloseWhenOnTop();
    };
    GameServices::Game()->BattleActions.GetBattle(_config.BattleId, _config.AddObserver, LateUntilDisabled(answered));
}

void BattlePreviewPanelBase::RequestRefreshedData() {
    if (_config.AddObserver || !ShownBattle()) AskForBattle();
}

void BattlePreviewPanelBase::OnEnable() {
    Listen<Bridge::BattleLog>([this] {
        _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BattlePreviewPanelBase::OnBattleLog));
    });
    Listen<BattleActionEventData>([this](const BattleActionEventData& update) {
        if (update.Data.BattleId == _config.BattleId) _dataUpdates.push_back(update.Data);
    });
    _dataUpdates.clear();
    Redraw();
}

void BattlePreviewPanelBase::OnDisable() { StopObservingUnlessShown(_config.BattleId); }

void BattlePreviewPanelBase::OnBattleLog() {
    if (!ShownBattle() && std::exchange(_isBattleShown, false)) return AskForBattle();
    Redraw();
}

void BattlePreviewPanelBase::Redraw() {
    const auto battle = ShownBattle();
    _isBattleShown = battle != nullptr;
    _header->Setup(battle, GameServices::Data()->Player.GuildId.Value);
    ShowBattle(battle, std::exchange(_dataUpdates, {}));
}

std::shared_ptr<const Bridge::Battle> BattlePreviewPanelBase::ShownBattle() const {
    return GameServices::Data()->BattleLog.GetBattle(_config.BattleId);
}

bool BattlePreviewPanelBase::IsBattleLoaded() const {
    return LinesOrderOf(ShownBattle().get()).size() >= LinesOfWholeBattle;
}

}  // namespace Velmora
