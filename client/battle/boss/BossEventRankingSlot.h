#pragma once
#include "client/battle/boss/BossEventRules.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/season/RewardTooltip.h"
#include "client/shell/players/UserAvatar.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// One fighter of a boss event's ranking, with what their place earns.
class BossEventRankingSlot final : public Component {
public:
    void Setup(const Bridge::StaticBossEvent& event, int place, const Bridge::FighterLog& fighter,
               Callback<int> onRewardsShown);
    void DisableRewardsTooltip(int slotNo);  // unless that is its place

private:
    void OnEnable() override;
    void ShowGuild();

    Ref<MultiSwitch> _myHeroSwitch = Field("_myHeroSwitch");
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<Label> _name = Field("_name"), _place = Field("_place");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<MultiSwitch> _placeSwitch = Field("_placeSwitch");  // plain, first, second, third, rewarded
    Ref<TextSetter> _score = Field("_score");
    Ref<RewardTooltip> _rewards = Field("_rewards");
    int _lastRewardedPlace = Field("_lastRewardedPlace", 10);

    std::int64_t _fighterId = 0;
};

}  // namespace Velmora
