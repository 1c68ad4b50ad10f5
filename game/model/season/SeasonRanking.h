#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class SeasonRankingPositionData : public Entity {
public:
    Plain<int> RankingPlace;

protected:
    void List(Members& members) override;
};

class SeasonRankingPosition : public Map<std::int64_t, SeasonRankingPositionData> {
public:
    int Get(std::int64_t playerId) const;  // their place, or 0
};

// Ids of players, the best first.
class PlayersSeasonRanking : public Array<std::int64_t> {};

// What a place in a ranking earns.
class PlaceReward : public Entity {
public:
    Primitive<int> No;  // the place
    Bridge::Reward Reward;

protected:
    void List(Members& members) override;
};

class PlayerRankingReward : public PlaceReward {};

class PlayerRankingRewards : public Array<PlayerRankingReward> {
public:
    std::shared_ptr<const PlayerRankingReward> Get(int no) const;
};

}  // namespace Velmora::Bridge
