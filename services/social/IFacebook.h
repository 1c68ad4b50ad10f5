#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/scene/Callback.h"

#include <string>
#include <vector>

namespace Tessane {

enum class ProfilePictureType { Small, Normal, Album, Large, Square };
using OnFriendsReceived =
    Callback<bool /*friendsChangedFromPrevCall*/, const std::vector<std::string>& /*friendsList*/>;

// The social network. Its service is registered under this type, where there is one. Main thread only.
class IFacebook {
public:
    virtual ~IFacebook() = default;

    // Empty while nobody is logged in.
    virtual std::string UserId() const = 0;
    virtual std::string Token() const = 0;  // a secret
    virtual bool IsLoggedIn() const = 0;

    virtual void Initialize() = 0;
    virtual void LoginWithFriends(Callback<bool> onFinished) = 0;
    virtual void Login(const std::vector<std::string>& permissions, Callback<bool> onFinished) = 0;
    virtual void LogOut() = 0;

    virtual void GetFriends(bool forceRefresh, OnFriendsReceived onFinished) = 0;    // the ids of those who play too
    virtual void GetQuery(const std::string& query, Callback<bool> onFinished) = 0;  // true: it answered anything
    virtual void GetProfilePicture(Callback<Sprite> picture, ProfilePictureType type) = 0;
    virtual void ShareLink(const std::string& url) = 0;
    virtual void SetAdvertiserTrackingEnabled(bool enabled) = 0;
};

}  // namespace Tessane
