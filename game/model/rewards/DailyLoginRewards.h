#pragma once
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class DailyLoginReward : public Entity {
public:
    Primitive<int> No;
    Primitive<std::uint8_t> Day;
    Bridge::Reward Reward;

protected:
    void List(Members& members) override;
};

class DailyLoginRewards : public Array<DailyLoginReward> {};

}  // namespace Velmora::Bridge
