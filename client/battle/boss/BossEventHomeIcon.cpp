#include "client/battle/boss/BossEventPanel.h"
#include "client/battle/boss/BossEventRules.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/EventThrottler.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"

namespace Velmora {

// Leads from the home screen to the boss event that runs.
class BossEventHomeIcon final : public Component {
public:
    void EnterBossEvent() {
        if (_battleId != 0) PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = _battleId});
    }

private:
    void OnEnable() override {
        Listen<Bridge::BattleLog>(
            [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BossEventHomeIcon::Refresh)); });
        Refresh();
    }

    void Refresh() {
        const auto data = GameServices::Data();
        const bool isEnabled = data && data->StaticGameSettings.BossEventHomeIconEnabled.Value;
        _battleId =
            isEnabled ? data->BattleLog.GetCurrentBossEvent(GameServices::GetCurrentTimestamp()).value_or(0) : 0;
        _switch->SetState(_battleId != 0);
        if (_battleId == 0) return;
        const std::int64_t end = data->BattleLog.GetBattle(_battleId)->EndTimestamp.Value;
        _timer->SetTimer(GameServices::GetCurrentTimestamp, end, LateUntilDisabled(&BossEventHomeIcon::Refresh));
        _icon->LoadAssetAsync(BossEventOf(*data, _battleId)->HomeIconAssetId.Value);
    }

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<AssetImage> _icon = Field("_icon");
    std::int64_t _battleId = 0;
    EventThrottler _throttler;
};

static const Registered<BossEventHomeIcon> registered{{"EnterBossEvent", &BossEventHomeIcon::EnterBossEvent}};

}  // namespace Velmora
