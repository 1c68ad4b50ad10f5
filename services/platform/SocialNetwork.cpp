/*
 * Plays the social network on the local machine, with answers made from LocalPlatform settings and
 * the login held in Preferences. LogInWithReadPermissions writes the user and permissions there,
 * CurrentAccessToken and the "/me" query read them back, and LogOut blanks them. Initialization,
 * login and queries each answer one frame after the call, so a caller never gets its callback
 * before the call returns.
 */
#include "services/platform/SocialNetwork.h"

#include "engine/platform/Preferences.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/utils/Crypto.h"
#include "framework/core/utils/JsonText.h"
#include "framework/ui/links/SharingUtils.h"
#include "services/platform/LocalPlatform.h"

#include <fmt/ranges.h>

namespace Tessane {

namespace {

constexpr const char* UserKey = "local_platform_social_user";
constexpr const char* PermissionsKey = "local_platform_social_permissions";

void Tell(std::string_view text) { Services::Log("SOCIAL_NETWORK").Info(text); }

void KeepLogin(const std::string& user, const std::vector<std::string>& permissions) {
    Preferences::Current().SetString(UserKey, user);
    Preferences::Current().SetString(PermissionsKey, fmt::to_string(fmt::join(permissions, ",")));
}

// Answers a query by its text: exact matches for "/me" and "/me/friends", a prefix for the
// picture, an Error for the rest. A picture result carries no RawText.
SocialNetwork::Result ResultOf(std::string_view query) {
    using Person = std::map<std::string, std::string>;
    const auto settings = LocalPlatform::Load();
    if (query == "/me") return {.RawText = Json::ToText(Person{{"id", Preferences::Current().GetString(UserKey)}})};
    if (query == "/me/friends") {
        std::vector<Person> friends;
        for (const std::string& id : settings->SocialFriends) friends.push_back({{"id", id}});
        // Doubled braces are literal ones in fmt, so the list of friends ends up as the value of
        // "data" in one object.
        return {.RawText = fmt::format(R"({{"data":{}}})", Json::ToText(friends))};
    }
    // Only the beginning is compared, because the query goes on with a parameter such as
    // "?type=small".
    if (query.starts_with("/me/picture"))
        return {.Picture = settings->SocialPicture.empty() ? nullptr : LoadSprite(settings->SocialPicture)};
    return {.Error = "unknown query"};
}

}  // namespace

void SocialNetwork::Initialize(Callback<> onComplete, Callback<bool> /*onGameShown*/) {
    Run(AfterFrames(1, [this, onComplete] {
        // The flag goes up before the callback, which may already ask for IsInitialized or the
        // token.
        _isInitialized = true;
        onComplete();
    }));
}

std::optional<SocialNetwork::AccessToken> SocialNetwork::CurrentAccessToken() const {
    const std::string user = Preferences::Current().GetString(UserKey);
    // The stored user outlasts a restart, but it counts as a login only once initialization is
    // through.
    if (!_isInitialized || user.empty()) return std::nullopt;
    // The text is a hash of device id and user, so the same user on the same device gets the same
    // token each time.
    return AccessToken{user, Crypto::GenerateSha1(Services::Core()->DeviceInfo.DeviceId + user),
                       fmt::format("access token of user {}, expires: never, permissions: {}", user,
                                   Preferences::Current().GetString(PermissionsKey))};
}

void SocialNetwork::LogInWithReadPermissions(const std::vector<std::string>& permissions,
                                             Callback<const Answer&> onAnswer) {
    Run(AfterFrames(1, [permissions, onAnswer] {
        const std::string user = LocalPlatform::Load()->SocialUser;
        if (user.empty()) return onAnswer(Result{.Error = "the local platform has no SocialUser"});
        // The login must be stored first: the "/me" answer reads its id from Preferences. The
        // error return above leaves an earlier login as it was.
        KeepLogin(user, permissions);
        onAnswer(ResultOf("/me"));
    }));
}

void SocialNetwork::LogOut() { KeepLogin({}, {}); }

void SocialNetwork::Get(const std::string& graphQuery, Callback<const Answer&> onAnswer) {
    Run(AfterFrames(1, [graphQuery, onAnswer] { onAnswer(ResultOf(graphQuery)); }));
}

void SocialNetwork::ShareLink(const std::string& url) { SharingUtils::Share("link", url); }

void SocialNetwork::SetAdvertiserTrackingEnabled(bool enabled) {
    Tell(fmt::format("advertiser tracking: {}", enabled));
}

}  // namespace Tessane
