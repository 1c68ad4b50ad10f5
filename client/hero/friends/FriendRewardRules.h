#pragma once
#include <memory>
#include <optional>

namespace Velmora {

namespace Bridge {
class FacebookFriendsReward;
class Root;
}  // namespace Bridge

// Where the player stands on the track of rewards for friends who play too.
struct FriendsProgress {
    int Friends = 0;                                            // none count without the link
    std::shared_ptr<const Bridge::FacebookFriendsReward> Next;  // null: all are taken
    std::optional<int> Required;                                // for that one, or else for the last of all
    bool CanClaim = false;
};

FriendsProgress FriendsProgressOf(const Bridge::Root& data);

}  // namespace Velmora
