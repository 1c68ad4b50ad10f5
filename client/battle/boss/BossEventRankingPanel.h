#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// All fighters of a boss event, the best first.
class BossEventRankingPanel final : public GamePanel {
public:
    struct Config {
        std::int64_t BossEventId = 0;  // of its battle
    };
    PanelType Type() const override { return PanelType::BossEventRanking; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    void Redraw();
    void EnterBattle();
    void DisableRewardsTooltip(int slotNo);  // of all other rows

private:
    void OnEnable() override;

    Ref<Slots> _slots = Field("_slots");
    Ref<TextSetter> _name = Field("_name");
    Ref<AssetImage> _banner = Field("_banner");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _isOpenSwitch = Field("_isOpenSwitch");  // the event may still be entered

    std::int64_t _battleId = 0;
    EventThrottler _throttler;
};

}  // namespace Velmora
