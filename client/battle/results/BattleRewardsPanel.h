#pragma once
#include "client/battle/GuildPair.h"
#include "client/battle/results/BattleRewards.h"
#include "client/shell/panels/GamePanel.h"
#include "game/model/gifts/GiftDetails.h"

namespace Velmora {

// What one finished battle gave, as the inbox shows it. Only the reasons that gave something have a row.
class BattleRewardsPanel : public GamePanel {
public:
    struct Config {
        Callback<> OnClose{};  // not called when the screen is closed from outside
        std::int64_t GuildId1 = 0, GuildId2 = 0;
        std::int64_t Score1 = 0, Score2 = 0;
        Bridge::GiftDetails::RewardList Rewards{};  // entries may be null
    };
    PanelType Type() const override { return PanelType::BattleRewards; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;

private:
    std::vector<Ref<BattleRewards>> _rewardsSlots = Field("_rewardsSlots");
    Ref<GuildPair> _guilds = Field("_guilds");

    Callback<> _onClose;
};

}  // namespace Velmora
