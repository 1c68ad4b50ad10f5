// Requests about platform accounts, friends and deep links.
#pragma once
#include "framework/net/messages/NetworkMessage.h"

namespace Velmora::Messages {

// Empty texts are left out.
struct LoginByPlatformIdMessage : UnLoggedMessage {
    LoginByPlatformIdMessage(std::string_view facebookId, std::string_view facebookToken, std::string_view appleId,
                             std::string_view googlePlayId);
};

// Empty texts are left out. `confirm` takes the account away from the player it is linked to.
struct PlayerSetPlatformIdMessage : LoggedMessage {
    PlayerSetPlatformIdMessage(std::string_view facebookId, std::string_view facebookToken, std::string_view appleId,
                               std::string_view googlePlayId, bool confirm);
};

struct PlayerFacebookFriendsMessage : LoggedMessage {
    explicit PlayerFacebookFriendsMessage(const std::vector<std::string>& ids);
};

struct ClaimFacebookFriendsRewardMessage : LoggedMessage {
    explicit ClaimFacebookFriendsRewardMessage(int rewardNo);
};

struct PlayerUserFriendCodeMessage : LoggedMessage {
    explicit PlayerUserFriendCodeMessage(std::string_view code);
};

struct PlayerUseDeepLinkMessage : LoggedMessage {
    explicit PlayerUseDeepLinkMessage(std::string_view code);
};

}  // namespace Velmora::Messages
