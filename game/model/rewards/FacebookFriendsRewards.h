#pragma once
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class FacebookReward : public Reward {
public:
    ItemConfigs Get() const override;  // with its own two skins at the end

    Primitive<std::uint64_t> SkinId1, SkinId2;

protected:
    void List(Members& members) override;
};

class FacebookFriendsReward : public Entity {
public:
    Primitive<int> No, RequiredFriendsCount;
    FacebookReward Reward;
    Primitive<int> RewardNo;        // from 1; its bit in the player's taken rewards
    Primitive<int> IsForFbConnect;  // above 0: for linking the account, not for friends

protected:
    void List(Members& members) override;
};

// The rewards for linking the social network's account, and for the friends who play too.
class FacebookFriendsRewards : public Array<FacebookFriendsReward> {
public:
    std::shared_ptr<const FacebookReward> GetRewardForFacebookConnect() const;  // or null
    // The reward for friends with the lowest number that is not taken, or null. Bit 0 stands for number 1.
    std::shared_ptr<const FacebookFriendsReward> GetNextReward(std::uint64_t rewardsTakenBits) const;
};

}  // namespace Velmora::Bridge
