#include "client/hero/friends/FriendRewardRules.h"

#include "game/model/Root.h"

namespace Velmora {

FriendsProgress FriendsProgressOf(const Bridge::Root& data) {
    FriendsProgress progress;
    if (data.Player.IsConnectedToFacebook()) progress.Friends = static_cast<int>(data.FacebookFriends.Size());

    const auto next = data.FacebookFriendsRewards.GetNextReward(data.Player.FacebookRewardsTaken.Value);
    if (next && next->RequiredFriendsCount.Value > 0) {
        progress.Next = next;
        progress.Required = next->RequiredFriendsCount.Value;
        progress.CanClaim = progress.Friends >= *progress.Required;
        return progress;
    }
    int highest = 0;
    for (const auto& reward : data.FacebookFriendsRewards) {
        if (reward.IsForFbConnect.Value > 0 || reward.RewardNo.Value <= highest) continue;
        highest = reward.RewardNo.Value;
        progress.Required = reward.RequiredFriendsCount.Value;
    }
    return progress;
}

}  // namespace Velmora
