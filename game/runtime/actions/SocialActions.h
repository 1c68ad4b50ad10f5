#pragma once
#include "game/runtime/actions/Actions.h"

#include <memory>
#include <string>
#include <vector>

namespace Velmora {

// Logs in by a platform account or links one to the player, and sends friends, friend codes and deep links.
class SocialActions final : public Actions {
public:
    using Actions::Actions;

    // These two need one of the three ids; the others may be empty. Without any, `onFinish` hears false at once.
    void LoginByPlatformId(const std::string& facebookId, const std::string& facebookToken, const std::string& appleId,
                           const std::string& googlePlayId, Callback<Verdict> onFinish);
    // When the account is another player's, `needConfirm` asks whether it may be moved, and calls what it is given with
    // the answer. `onFinish` waits for that. With nobody to ask, the account stays where it is.
    void SetPlatformId(const std::string& facebookId, const std::string& facebookToken, const std::string& appleId,
                       const std::string& googlePlayId, Callback<Verdict> onFinish,
                       Callback<Callback<bool>> needConfirm = {});

    void SendFacebookFriends(const std::vector<std::string>& ids);
    void ClaimFacebookFriendsReward(int rewardNo, Callback<Verdict> onFinished = {});
    void SendFriendCode(std::string_view code, Callback<Verdict> onFinish = {});

    // Sends all links that wait in the DeepLinks service. They count as sent once the answer is here, whatever it says.
    // Links that come before the answer are sent after it.
    void SendDeepLinks();

private:
    std::weak_ptr<const int> _linksUnderWay;  // how many; held by the request, so it ends when that is dropped
};

}  // namespace Velmora
