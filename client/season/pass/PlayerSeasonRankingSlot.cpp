/*
 * Fills one row of the ranking from the model: who the player is, their points, and the rewards of
 * the place. Player and rewards are looked up apart, the one by id and the other by place, so a
 * row can offer its rewards even while its player is unknown. The tooltip gets the place along
 * with the rewards, and DisableRewardsTooltip later passes it the place that may stay open.
 */
#include "client/season/pass/PlayerSeasonRankingSlot.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/season/RewardTooltip.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<PlayerSeasonRankingSlot> registered;

void PlayerSeasonRankingSlot::Setup(int place, std::int64_t playerId, bool isMyPlayer, bool showRewards,
                                    Callback<int> onRewardsShowed) {
    const Bridge::Root& data = *GameServices::Data();
    const auto info = data.PlayersInfo.GetPlayer(playerId);
    _place->SetText(place);
    _isKnownSwitch->SetState(info != nullptr);
    _avatar->Setup(info ? info->Id : 0, {.Level = true, .CountryFlag = true});
    // An unknown player gets an empty name, guild 0 and 0 points, so that a row that is set up
    // again doesn't keep those of the player before.
    _userName->SetText(info ? info->Name() : "");
    _guildBanner->Setup(info ? info->GuildId.Value : 0);
    _points->SetText(info ? info->SeasonPassData.PointsRank.Value : 0);
    _placeSwitch->SetState(place);
    _myPlayer->SetState(isMyPlayer);

    const auto entry = data.PlayerRankingRewards.Get(place);
    const ItemConfigs rewards = entry ? entry->Reward.Get() : ItemConfigs();
    _hasRewardsSwitch->SetState(!rewards.empty());
    _rewards->Setup(place, rewards, std::move(onRewardsShowed));
    // This has to follow the tooltip's Setup, which hands it the rewards to show.
    if (showRewards && !rewards.empty()) _rewards->Toggle();
}

void PlayerSeasonRankingSlot::DisableRewardsTooltip(int slotNo) { _rewards->CloseUnless(slotNo); }

}  // namespace Velmora
