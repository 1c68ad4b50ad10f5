/*
 * Sends what ties the player to platform accounts and friends. Linking an account can take two
 * requests: the first goes without confirmation, and only if the server wants one and the player
 * agrees does the second follow. Deep links go out in one batch at a time, guarded by a weak
 * pointer that lives as long as the request's callback.
 */
#include "game/runtime/actions/SocialActions.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/DeepLinks.h"
#include "game/model/Root.h"
#include "game/runtime/messages/SocialMessages.h"

namespace Velmora {

namespace {

// The Facebook token does not count: alone it names no account.
bool HasAnyId(std::string_view facebookId, std::string_view appleId, std::string_view googlePlayId) {
    return !facebookId.empty() || !appleId.empty() || !googlePlayId.empty();
}

}  // namespace

void SocialActions::LoginByPlatformId(const std::string& facebookId, const std::string& facebookToken,
                                      const std::string& appleId, const std::string& googlePlayId,
                                      Callback<Verdict> onFinish) {
    if (!HasAnyId(facebookId, appleId, googlePlayId)) return onFinish(false);
    Send(Messages::LoginByPlatformIdMessage(facebookId, facebookToken, appleId, googlePlayId), std::move(onFinish));
}

void SocialActions::SetPlatformId(const std::string& facebookId, const std::string& facebookToken,
                                  const std::string& appleId, const std::string& googlePlayId,
                                  Callback<Verdict> onFinish, Callback<Callback<bool>> needConfirm) {
    if (!HasAnyId(facebookId, appleId, googlePlayId)) return onFinish(false);

    // Copies all strings, since the second request may leave long after the caller's references
    // are gone.
    const auto link = [=, this](bool confirm, Callback<Verdict> answered) {
        Send(Messages::PlayerSetPlatformIdMessage(facebookId, facebookToken, appleId, googlePlayId, confirm),
             std::move(answered));
    };
    // The confirmed request answers straight to `onFinish`, so the player is asked at most once
    // per call.
    const Callback<bool> onDecided = Late([link, onFinish](bool confirmed) {
        if (!confirmed) return onFinish(false);
        link(/*confirm=*/true, onFinish);
    });
    const Callback<Verdict> onAnswered = Late([this, onFinish, needConfirm, onDecided](Verdict verdict) {
        // An accepted answer may still mean that nothing is linked yet; a refused or lost one is
        // passed on as it is.
        if (!verdict || !Data().SetPlatformId.NeedConfirm()) return onFinish(verdict);
        // Cleared before asking, so that a later call does not find this demand.
        Data().SetPlatformId.Clear();
        if (!needConfirm.IsLive()) return onFinish(false);
        needConfirm(onDecided);
    });
    link(/*confirm=*/false, onAnswered);
}

void SocialActions::SendFacebookFriends(const std::vector<std::string>& ids) {
    SendChoice([ids] { return Messages::PlayerFacebookFriendsMessage(ids); }, Changed::Nothing);
}

void SocialActions::ClaimFacebookFriendsReward(int rewardNo, Callback<Verdict> onFinished) {
    // Reward n is bit n - 1. With a value of 5 (binary 101), rewards 1 and 3 are taken and reward
    // 2 is not.
    const auto isTaken = [this, rewardNo] {
        return (Data().Player.FacebookRewardsTaken.Value >> (rewardNo - 1) & 1) != 0;
    };
    Send(Messages::ClaimFacebookFriendsRewardMessage(rewardNo), IfLost(isTaken, onFinished));
}

void SocialActions::SendFriendCode(std::string_view code, Callback<Verdict> onFinish) {
    Data().FriendCodeStatus.Clear();  // a failure must not find the "ok" of the code before
    Send(Messages::PlayerUserFriendCodeMessage(code), std::move(onFinish));
}

void SocialActions::SendDeepLinks() {
    const auto links = Services::Core()->TryGetService<DeepLinks>();
    if (!links || links->LinksCount() == 0 || !_linksUnderWay.expired()) return;

    // The number is fixed now: if 3 links leave and 2 more arrive meanwhile, only 3 are cleared.
    const auto count = std::make_shared<const int>(links->LinksCount());
    _linksUnderWay = count;
    Send(Messages::PlayerUseDeepLinkMessage(links->GetLinksString()), Late([this, links, count] {
             // The running callback still holds `count`, so without this reset the next batch
             // would be taken for one under way.
             _linksUnderWay.reset();
             if (!links) return;
             links->Clear(*count);
             links->SendDeepLinks();
         }));
}

}  // namespace Velmora
