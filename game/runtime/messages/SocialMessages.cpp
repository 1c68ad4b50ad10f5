/*
 * Fills in the requests about platform accounts, friends and codes. The login by platform id and
 * the linking of an account to a player describe the account in the same way, so both leave that
 * to AddAccount. The other constructors copy their arguments under the server's keys.
 */
#include "game/runtime/messages/SocialMessages.h"

#include "game/runtime/messages/Parameters.h"

#include <fmt/ranges.h>

namespace Velmora::Messages {

namespace {

// Takes the common base type because one caller is an UnLoggedMessage and the other a
// LoggedMessage. A player with only an Apple account thus sends `apple_id` and none of the other
// three keys.
void AddAccount(NetworkMessage& message, std::string_view facebookId, std::string_view facebookToken,
                std::string_view appleId, std::string_view googlePlayId) {
    AddUnlessEmpty(message, "facebook_id", facebookId);
    AddUnlessEmpty(message, "fb_tkn", facebookToken);
    AddUnlessEmpty(message, "apple_id", appleId);
    AddUnlessEmpty(message, "google_id", googlePlayId);
}

}  // namespace

LoginByPlatformIdMessage::LoginByPlatformIdMessage(std::string_view facebookId, std::string_view facebookToken,
                                                   std::string_view appleId, std::string_view googlePlayId)
    : UnLoggedMessage("loginbyplatformid") {
    AddAccount(*this, facebookId, facebookToken, appleId, googlePlayId);
}

PlayerSetPlatformIdMessage::PlayerSetPlatformIdMessage(std::string_view facebookId, std::string_view facebookToken,
                                                       std::string_view appleId, std::string_view googlePlayId,
                                                       bool confirm)
    : LoggedMessage("player/setplatformid") {
    AddAccount(*this, facebookId, facebookToken, appleId, googlePlayId);
    // Without confirmation the key is missing; it is not sent as 0.
    if (confirm) Add("confirm", 1);
}

PlayerFacebookFriendsMessage::PlayerFacebookFriendsMessage(const std::vector<std::string>& ids)
    : LoggedMessage("player/fbfriends") {
    // The ids "12" and "7" become "12,7". With no ids the key is still added, with an empty text.
    Add("facebookid_csv", fmt::to_string(fmt::join(ids, ",")));
}

ClaimFacebookFriendsRewardMessage::ClaimFacebookFriendsRewardMessage(int rewardNo)
    : LoggedMessage("player/collectfacebookfriendsreward") {
    Add("no", rewardNo);
}

PlayerUserFriendCodeMessage::PlayerUserFriendCodeMessage(std::string_view code)
    : LoggedMessage("player/userfriendcode") {
    Add("code", code);
}

PlayerUseDeepLinkMessage::PlayerUseDeepLinkMessage(std::string_view code) : LoggedMessage("player/usedeeplink") {
    IsAskedAnew = true;
    Add("code", code);
}

}  // namespace Velmora::Messages
