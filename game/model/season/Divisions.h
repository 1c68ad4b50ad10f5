#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class DivisionLevel : public Entity {
public:
    static int KeyOf(const JsonView& json);

    Primitive<int> DivisionNo;
    Plain<int> Cap;  // the highest level of a hero there

protected:
    void List(Members& members) override;
};

class DivisionLevels : public Map<int, DivisionLevel> {
public:
    int GetCap(int divisionNo) const;  // or 0
};

class StaticLeagueReward : public Entity {
public:
    static std::string KeyOf(const JsonView& json);  // "2_5" for place 5 of division 2

    Primitive<int> Division;
    Primitive<int> Number;  // the place
    Bridge::Reward Reward;

protected:
    void List(Members& members) override;
};

class StaticLeagueRewards : public Map<std::string, StaticLeagueReward> {
public:
    std::shared_ptr<const StaticLeagueReward> GetReward(int division, int place) const;
};

class StaticTrophy : public Entity {
public:
    Primitive<int> Id, DivisionNo;
    Primitive<std::uint64_t> AssetId;
    Primitive<std::string> Type;

protected:
    void List(Members& members) override;
};

class StaticTrophies : public Array<StaticTrophy> {
public:
    std::shared_ptr<const StaticTrophy> Get(std::int64_t id) const;
    std::shared_ptr<const StaticTrophy> GetByDivision(int divisionNo) const;
};

}  // namespace Velmora::Bridge
