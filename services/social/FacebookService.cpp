/*
 * Stands between the game and SocialNetwork, checks the login state before each request, and turns
 * optional answers into simple callbacks. Initialize has to complete before Login is accepted, and
 * the questions need a login. GetFriends, GetQuery and GetProfilePicture share Query, which logs
 * the answer and replaces a missing one with an empty Result. Whether somebody is logged in is
 * asked of the network each time; what this class itself keeps is the friends list and the
 * advertiser tracking choice.
 */
#include "services/social/FacebookService.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/utils/JsonText.h"
#include "services/tracking/IAppTracking.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace Tessane {

namespace {

using Answer = SocialNetwork::Answer;
using Result = SocialNetwork::Result;

enum class RawText { Shown, Hidden };  // that of a login holds the token

const char* TextOf(bool flag) { return flag ? "True" : "False"; }

// Sorts an answer into one log line, in this order: none, error, cancelled, empty, success. Hidden
// keeps the text itself out of the line.
void LogBasicData(const ILogger& logger, const Answer& answer, RawText rawText) {
    if (!answer) return logger.Info("Null Response");
    if (!answer->Error.empty()) return logger.Warning("Error Response: " + answer->Error);
    const std::string text = rawText == RawText::Shown ? answer->RawText : "";
    if (answer->IsCancelled) return logger.Info("Cancelled Response: " + text);
    // Emptiness is tested on the answer, not on the text to be shown, so a login with hidden text
    // is still logged as a success.
    logger.Info(answer->RawText.empty() ? "Empty Response" : "Success Response: " + text);
}

// Calls `use` for a member whose name matches in any letter case. A missing or null member calls
// nothing, which leaves the caller's result as it was.
void ReadMember(const Json::Token& object, std::string_view wanted,
                const std::function<void(const Json::Token&)>& use) {
    Json::ReadMembers(object, [&](std::string_view name, const Json::Token& value) {
        if (EqualsIgnoringCase(name, wanted) && !Json::IsNull(value)) use(value);
    });
}

}  // namespace

// Reads "Data" from the root and "Id" from each item: {"data":[{"id":"7"},{"id":"9"}]} gives 7 and
// 9. A person without an id is left out.
std::vector<std::string> ReadFriendIds(const std::string& answer, const ILogger& logger) {
    std::vector<std::string> ids;
    if (answer.empty()) return ids;
    const auto readFriend = [&](const Json::Token& person) {
        ReadMember(person, "Id", [&](const Json::Token& id) { ids.push_back(Json::Read<std::string>(id)); });
    };
    try {
        Json::Parse(answer, [&](const Json::Token& root) {
            ReadMember(root, "Data", [&](const Json::Token& data) { Json::ReadItems(data, readFriend); });
        });
        return ids;
    } catch (const std::exception& error) {
        logger.Warning("cannot parse graph result", {error.what(), answer});
        // Ids collected before the error are dropped, so a broken answer never yields half a list.
        return {};
    }
}

void FacebookFactory::Create() {
    auto service = std::make_unique<FacebookService>();
    // The service is registered under the interface, the type that callers look it up by, before
    // its ownership is handed over.
    Services::Core()->AddService<IFacebook>(service.get());
    Services::Core()->KeepService(std::move(service));
}

std::string FacebookService::UserId() const { return IsLoggedIn() ? _network.CurrentAccessToken()->UserId : ""; }

std::string FacebookService::Token() const { return IsLoggedIn() ? _network.CurrentAccessToken()->Text : ""; }

// ---- The start

void FacebookService::Initialize() {
    if (IsInitialized()) return _logger.Info("already initialized");
    _logger.Info("initializing");
    _network.Initialize(Late(&FacebookService::OnInitComplete),
                        Late([this](bool isGameShown) { _logger.Info(TextOf(isGameShown)); }));
}

void FacebookService::OnInitComplete() {
    _logger.Info("init success");
    _logger.Info(fmt::format("OnInitCompleteCalled IsLoggedIn='{}' IsInitialized='{}'", TextOf(IsLoggedIn()),
                             TextOf(IsInitialized())));
    if (const auto token = _network.CurrentAccessToken()) _logger.Info(token->Description);
    // A tracking choice made before the start has been waiting for this moment.
    ApplyAdvertiserTracking();
}

void FacebookService::SetAdvertiserTrackingEnabled(bool enabled) {
    // The choice is kept whether or not it can be applied yet; before the start
    // ApplyAdvertiserTracking returns without passing it on.
    _advertiserTracking = enabled;
    ApplyAdvertiserTracking();
}

void FacebookService::ApplyAdvertiserTracking() {
    // Needs both a started network and a choice. An unset optional means that nobody has chosen,
    // which differs from false.
    if (!IsInitialized() || !_advertiserTracking) return;
    _logger.Info(fmt::format("setting advertiser tracking enabled: {}", TextOf(*_advertiserTracking)));
    _network.SetAdvertiserTrackingEnabled(*_advertiserTracking);
}

// ---- In and out

void FacebookService::LoginWithFriends(Callback<bool> onFinished) {
    _logger.Info("login with friends");
    Login({"user_friends"}, std::move(onFinished));
}

// Refusals and an existing login are answered before this function returns, a real login only in a
// later frame. Callers must be ready for both.
void FacebookService::Login(const std::vector<std::string>& permissions, Callback<bool> onFinished) {
    if (!IsInitialized()) {
        _logger.Warning("not initialized");
        return onFinished(false);
    }
    if (IsLoggedIn()) {
        _logger.Warning("already logged in");
        // Counts as success without asking the network, so permissions that the present login
        // lacks are not requested here.
        return onFinished(true);
    }
    const auto tracking = Services::Core()->TryGetService<IAppTracking>();
    _logger.Info(fmt::format("calling login, tracking: {} permissions: {}",
                             TextOf(tracking && tracking->Status() == AuthorizationStatus::Authorized),
                             fmt::join(permissions, ",")));

    // public_profile is asked for with every login, ahead of the caller's own permissions.
    std::vector<std::string> all = {"public_profile"};
    all.insert(all.end(), permissions.begin(), permissions.end());
    _network.LogInWithReadPermissions(all, Late([this, onFinished](const Answer& answer) {
                                          LogBasicData(_logger, answer, RawText::Hidden);
                                          // Success needs an answer that is neither cancelled nor
                                          // an error; `answer` is tested first because the rest
                                          // dereferences it.
                                          onFinished(answer && !answer->IsCancelled && answer->Error.empty());
                                      }));
}

void FacebookService::LogOut() {
    _network.LogOut();
    // The list belongs to the user who has left; the next one must not get it from the cache.
    _friends.reset();
}

// ---- Questions

void FacebookService::GetFriends(bool forceRefresh, OnFriendsReceived onFinished) {
    _logger.Info("get friends");
    if (!IsLoggedIn()) {
        _logger.Warning("not logged in");
        return onFinished(false, {});
    }
    if (_friends && !forceRefresh) {
        _logger.Info(fmt::format("returning cached friends list, count: {}", _friends->size()));
        // False, since nothing was asked and so nothing changed. The handler gets a copy, which
        // stays whole even if it logs out or refreshes and thereby alters _friends.
        return onFinished(false, std::vector(*_friends));
    }
    // The old list is copied before the next line empties it, for the comparison when the answer
    // comes.
    const auto previous = _friends.value_or(std::vector<std::string>());
    // An empty list, not an unset one: until the answer comes, a call without forceRefresh gets
    // this list and sends no second query.
    _friends.emplace();
    Query("/me/friends", Late([this, previous, onFinished](const Result& result) {
              const std::vector<std::string> current = ReadFriendIds(result.RawText, _logger);
              // A logout may have come while the query was under way; then the answer is not kept.
              if (IsLoggedIn()) _friends = current;
              if (result.RawText.empty()) _friends.reset();  // a failure is no list: the next call asks again
              // Order does not matter: {a, b} and {b, a} count as unchanged, {a} and {a, b} as
              // changed. On a first call the previous list is empty, so having friends at all is a
              // change.
              onFinished(!std::ranges::is_permutation(previous, current), current);
          }));
}

void FacebookService::GetQuery(const std::string& query, Callback<bool> onFinished) {
    // The caller learns only whether there was text; the text itself goes no further than the log.
    Query(query, Late([onFinished](const Result& result) { onFinished(!result.RawText.empty()); }));
}

void FacebookService::GetProfilePicture(Callback<Sprite> picture, ProfilePictureType type) {
    _logger.Info("getting profile picture");
    // The words must keep the order of ProfilePictureType, since its number picks one: Small, the
    // first, gives "?type=small".
    Query("/me/picture?type=" + NameInList("small normal album large square", static_cast<int>(type)),
          Late([picture](const Result& result) { picture(result.Picture); }));
}

void FacebookService::Query(const std::string& query, Callback<const Result&> onResult) {
    _logger.Info("query: " + query);
    if (!IsLoggedIn()) {
        _logger.Warning("not logged in");
        // Answered at once with an empty Result, so the callers' handlers treat it like a failed
        // query.
        return onResult({});
    }
    _network.Get(query, Late([this, onResult](const Answer& answer) {
                     LogBasicData(_logger, answer, RawText::Shown);
                     // An error stays in the Result, but the callers here look only at RawText or
                     // Picture, which are empty when nothing came.
                     onResult(answer.value_or(Result()));
                 }));
}

void FacebookService::ShareLink(const std::string& url) {
    if (url.empty()) return _logger.Error("cannot share null url link");
    if (!IsLoggedIn()) return _logger.Warning("not logged in, cannot share link");
    _network.ShareLink(url);
}

}  // namespace Tessane
