/*
 * Builds the requests about the player: creating and logging in, names, skins, profiles, gifts and
 * messages. The first two also describe the device, through helpers that ask the service locator
 * and manage without it when it is not initialized, so a message can be built before the services
 * exist.
 */
#include "game/runtime/messages/PlayerMessages.h"

#include "framework/core/ServiceLocator.h"
#include "game/runtime/INotificationScheduler.h"
#include "game/runtime/messages/Parameters.h"

#include <fmt/ranges.h>

namespace Velmora::Messages {

namespace {

// An unknown country counts as empty text, and AddUnlessEmpty then leaves the parameter out.
void AddCountryCode(NetworkMessage& message) {
    if (!Services::Initialized()) return;
    AddUnlessEmpty(message, "country_code", Services::Core()->DeviceInfo.Locale().CountryCode().value_or(""));
}

// False also when no scheduler is registered, so such a launch is reported as "normal".
bool WasStartedByNotification() {
    if (!Services::Initialized()) return false;
    const auto scheduler = Services::Core()->TryGetService<INotificationScheduler>();
    return scheduler && !scheduler->AppStartNotificationId().empty();
}

// Takes a pointer to a member, so one function and one check serve any text field of DeviceInfo.
std::optional<std::string> OfDevice(const std::string DeviceInfo::*text) {
    if (!Services::Initialized()) return std::nullopt;
    return Services::Core()->DeviceInfo.*text;
}

}  // namespace

CreatePlayerMessage::CreatePlayerMessage(std::string_view language) : UnLoggedMessage("createplayer") {
    IsAskedAnew = true;
    AddCountryCode(*this);
    Add("lang", language);
}

PlayerInitMessage::PlayerInitMessage(bool reportLaunch, std::string_view language) : LoggedMessage("player/init") {
    IsAskedAnew = true;
    AddUtcOffset(*this);
    AddCountryCode(*this);
    // Without `reportLaunch` the parameter is missing, which keeps a login that is no launch apart
    // from a "normal" one.
    if (reportLaunch) Add("applaunch", WasStartedByNotification() ? "notification" : "normal");
    Add("player_lang", language);
    Add("device_id", OfDevice(&DeviceInfo::DeviceId));
    Add("device_model", OfDevice(&DeviceInfo::Model));
}

CheckNameMessage::CheckNameMessage(std::string_view name, std::string_view language) : UnLoggedMessage("checkname") {
    Add("name", name);
    Add("lang", language);
}

PlayerSetSkinMessage::PlayerSetSkinMessage(const std::optional<std::vector<std::uint64_t>>& skinIds)
    : LoggedMessage("player/setskin") {
    // No list and an empty list differ: the first sends no parameter, the second an empty one. Ids
    // 4 and 9 become "4,9".
    if (skinIds) Add("skins_csv", fmt::to_string(fmt::join(*skinIds, ",")));
}

PlayerActivateMountMessage::PlayerActivateMountMessage(std::uint64_t skinId) : LoggedMessage("player/mountskin") {
    Add("skin_id", skinId);
}

PlayerGetProfileMessage::PlayerGetProfileMessage(std::int64_t playerId, bool checkInvitationStatus)
    : LoggedMessage("player/getprofile") {
    Add("id", playerId);
    // Sent in either case, as 1 or 0.
    Add("check_invitation_status", int{checkInvitationStatus});
}

PlayerGetHistoryMessage::PlayerGetHistoryMessage(std::int64_t playerId) : LoggedMessage("player/gethistory") {
    Add("id", playerId);
}

PlayerCollectGiftMessage::PlayerCollectGiftMessage(std::int64_t giftId) : LoggedMessage("player/collectgift") {
    Add("gift_id", giftId);
}

// One request covers both rows of the pass, so both numbers are sent each time.
ClaimSeasonPassRewardsMessage::ClaimSeasonPassRewardsMessage(int rewardNo, int premiumNo)
    : LoggedMessage("player/collectseasonpass") {
    Add("no_normal", rewardNo);
    Add("no_premium", premiumNo);
}

MarkMessageAsReadMessage::MarkMessageAsReadMessage(std::int64_t messageId) : LoggedMessage("messages/markread") {
    Add("msg_id", messageId);
}

// Collecting is separate from marking as read; both name the message by "msg_id".
ClaimPlayerMessageRewardsMessage::ClaimPlayerMessageRewardsMessage(std::int64_t messageId)
    : LoggedMessage("messages/collect") {
    Add("msg_id", messageId);
}

}  // namespace Velmora::Messages
