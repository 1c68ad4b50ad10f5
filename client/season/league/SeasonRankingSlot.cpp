#include "client/season/league/SeasonRankingSlot.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/season/RewardTooltip.h"
#include "client/season/league/DivisionChangeIcon.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<SeasonRankingSlot> registered;

constexpr int CommonRewardIcon = 4;  // of all places behind the third

}  // namespace

void SeasonRankingSlot::Setup(const std::shared_ptr<const Bridge::Guild>& guild, bool isMySlot,
                              const std::optional<Bridge::LeagueRankingPosition>& position,
                              Callback<int> onRewardsShowed) {
    const Bridge::Root& data = *GameServices::Data();
    const Bridge::LeagueRankingPosition row = position.value_or(Bridge::LeagueRankingPosition());
    const int division = guild ? guild->Division.Value : 0;

    _place->SetText(position ? std::optional(row.Place) : std::nullopt);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _mySlot->SetState(isMySlot);
    _guildBanner->Setup(guild ? guild->Id : 0);
    _battlesWonCount->SetText(row.BattlesWon);
    _linesWonCount->SetText(row.LinesWon);
    _battlesDoneCount->SetText(row.BattlesDone);
    _countryFlag->Setup(guild);

    const auto reward = data.StaticLeagueRewards.GetReward(division, row.Place);
    _rewardInfo->Setup(row.Place, reward ? reward->Reward.Get() : ItemConfigs(), std::move(onRewardsShowed));
    const Bridge::StaticGameSettings& settings = data.StaticGameSettings;
    const bool isRewarded = row.Place <= settings.SeasonRankingRewardsPlaces.Value;
    _rewardsIconSwitch->SetState(isRewarded ? std::min(row.Place, CommonRewardIcon) : 0);
    _divisionChange->Setup(division, row.Place);
    _battlesWonCountSwitch->SetState(settings.Present() && !settings.SeasonRankByTowers.Value);
}

void SeasonRankingSlot::DisableRewardsTooltip(int slotNo) { _rewardInfo->CloseUnless(slotNo); }

}  // namespace Velmora
