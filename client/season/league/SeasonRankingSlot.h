#pragma once
#include "engine/scene/Component.h"
#include "game/model/season/LeagueRanking.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class Guild;
}  // namespace Bridge
class DivisionChangeIcon;
class GuildBanner;
class GuildCountryFlag;
class RewardTooltip;

// One guild in the ranking of its division. Its template is Widgets/Season/GuildRow.
class SeasonRankingSlot : public Component {
public:
    // `guild` is null for one that is not known.
    void Setup(const std::shared_ptr<const Bridge::Guild>& guild, bool isMySlot,
               const std::optional<Bridge::LeagueRankingPosition>& position, Callback<int> onRewardsShowed = {});
    void DisableRewardsTooltip(int slotNo);  // unless that is its place

private:
    Ref<TextSetter> _place = Field("_place");
    Ref<Label> _guildName = Field("_guildName");
    Ref<TextSetter> _battlesDoneCount = Field("_battlesDoneCount");
    Ref<TextSetter> _linesWonCount = Field("_linesWonCount");
    Ref<TextSetter> _battlesWonCount = Field("_battlesWonCount");
    Ref<MultiSwitch> _battlesWonCountSwitch = Field("_battlesWonCountSwitch", Optional);
    Ref<MultiSwitch> _mySlot = Field("_mySlot");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<GuildCountryFlag> _countryFlag = Field("_countryFlag");
    Ref<RewardTooltip> _rewardInfo = Field("_rewardInfo", Optional);
    Ref<MultiSwitch> _rewardsIconSwitch = Field("_rewardsIconSwitch", Optional);  // 0: no reward
    Ref<DivisionChangeIcon> _divisionChange = Field("_divisionChange");
};

}  // namespace Velmora
