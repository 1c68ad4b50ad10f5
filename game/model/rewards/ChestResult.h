#pragma once
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class ChestReward : public Reward {
public:
    bool IsDuplicate() const override { return EnergyFromDuplicate.Value != 0; }

    Primitive<std::uint64_t> EnergyFromDuplicate;  // given in place of an item that the player owns

protected:
    void List(Members& members) override;
};

// What was in the chest that has just been opened.
class ChestResult : public Array<ChestReward> {
public:
    ItemConfigs Claim();  // all of it, but only once for each opening
    std::uint64_t GetEnergyFromDuplicates() const;

    bool Claimed = false;
    bool IsRefused = false;

protected:
    void OnUpdate(Change) override { Claimed = false; }
};

}  // namespace Velmora::Bridge
