#include "game/model/season/Season.h"

#include "game/model/season/SeasonRanking.h"

namespace Velmora::Bridge {

void SeasonChest::List(Members& members) {
    members("id", Id)("s", StartTimestamp)("e", EndTimestamp)("ck", ChestKey)("op_fr", _openForKeys);
}

std::int64_t SeasonChest::KeyOf(const JsonView& json) { return json["id"].As<std::int64_t>(); }

bool SeasonChest::AreMetRequirements(std::int64_t now) const {
    return (StartTimestamp.Value <= 0 || now >= StartTimestamp.Value) &&
           (EndTimestamp.Value <= 0 || now < EndTimestamp.Value);
}

void Season::List(Members& members) {
    members("no", No)("s_start", StartTimestamp)("s_end", EndTimestamp)("chests", Chests);
}

void StaticSeasonBackground::List(Members& members) {
    members("s", MainBackground)("r", PreviewBannerBg)("h", HomeBg)("sh", SeasonHubBg);
}

void StaticSeason::List(Members& members) {
    members("n", Name)("no", No)("bg", Background);
    members("g_tr", GuildTrophyAssetId)("p_tr", PlayerTrophyAssetId)("c_key", ChestKeyIcon);
}

int StaticSeason::KeyOf(const JsonView& json) { return json["no"].As<int>(); }

void SeasonRankingPositionData::List(Members& members) { members("position", RankingPlace); }

int SeasonRankingPosition::Get(std::int64_t playerId) const {
    const auto position = Find(playerId);
    return position ? position->RankingPlace.Value : 0;
}

void PlaceReward::List(Members& members) { members("No", No).Or("no")("reward", Reward); }

std::shared_ptr<const PlayerRankingReward> PlayerRankingRewards::Get(int no) const {
    return FindIf([&](const PlaceReward& reward) { return reward.No.Value == no; });
}

}  // namespace Velmora::Bridge
