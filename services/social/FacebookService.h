#pragma once
#include "framework/core/Services.h"
#include "services/platform/SocialNetwork.h"
#include "services/social/IFacebook.h"

#include <optional>

namespace Tessane {

// The game's way to the social network. Every question is answered, a failed one with false or nothing.
class FacebookService final : public Owner, public IFacebook {
public:
    std::string UserId() const override;
    std::string Token() const override;
    bool IsLoggedIn() const override { return _network.CurrentAccessToken().has_value(); }
    bool IsInitialized() const { return _network.IsInitialized(); }

    void Initialize() override;
    void LoginWithFriends(Callback<bool> onFinished) override;
    void Login(const std::vector<std::string>& permissions, Callback<bool> onFinished) override;
    void LogOut() override;

    // Until a refresh is answered, the kept list of friends is empty.
    void GetFriends(bool forceRefresh, OnFriendsReceived onFinished) override;
    void GetQuery(const std::string& query, Callback<bool> onFinished) override;
    void GetProfilePicture(Callback<Sprite> picture, ProfilePictureType type) override;
    void ShareLink(const std::string& url) override;
    void SetAdvertiserTrackingEnabled(bool enabled) override;  // before or after the start

private:
    void OnInitComplete();
    void ApplyAdvertiserTracking();
    // Without an answer, `onResult` gets an empty result.
    void Query(const std::string& query, Callback<const SocialNetwork::Result&> onResult);

    const LoggerWrapper _logger = Services::Log("FACEBOOK");
    SocialNetwork _network;
    std::optional<std::vector<std::string>> _friends;
    std::optional<bool> _advertiserTracking;
};

// The ids in an answer to "/me/friends". None for an empty text, and, with a Warning, for one that cannot be read.
std::vector<std::string> ReadFriendIds(const std::string& answer, const ILogger& logger);

namespace FacebookFactory {
void Create();  // registers a FacebookService as IFacebook for the rest of the run
}

}  // namespace Tessane
