/*
 * Fills in the requests for the client's start, its reports and the developers' tools. Each
 * constructor hands its route to the base class and then adds its parameters by key. Optional
 * values go through AddUnlessEmpty or AddIf, the others through Add, which is called for an empty
 * text too. Two constructors read more than their arguments: the files request asks GameVersion
 * for the version, and the chat message asks the services for the device's name.
 */
#include "game/runtime/messages/ServerMessages.h"

#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameVersion.h"
#include "game/runtime/messages/Parameters.h"

#include <fmt/format.h>

namespace Velmora::Messages {

GetStaticDataMessage::GetStaticDataMessage(std::string_view token, std::string_view language)
    : UnLoggedMessage("getstaticdata") {
    IsAskedAnew = true;
    // A client without a stored token sends no `token` key at all, rather than an empty one.
    AddUnlessEmpty(*this, "token", token);
    Add("lang", language);
}

GetClientStringsMessage::GetClientStringsMessage(std::string_view language) : UnLoggedMessage("getclientstrings") {
    Add("lang", language);
}

GetFilesInfoMessage::GetFilesInfoMessage(std::string_view platform, int quality) : UnLoggedMessage("getfilesinfo") {
    IsAskedAnew = true;
    Add("version", GameVersion::VersionString());
    // The base constructor has already run, so this value comes after whatever it put under the
    // same key.
    Add("platform", platform);
    Add("quality", quality);
}

BackgroundRestoreMessage::BackgroundRestoreMessage(std::string_view battleMessageIds)
    : LoggedMessage("player/backgroundrestore") {
    IsAskedAnew = true;
    Add("battle_msg_ids", battleMessageIds);
}

SaveTutorialStepMessage::SaveTutorialStepMessage(std::optional<int> restoreState)
    : LoggedMessage("player/savetutorial") {
    AddIf("restore_state", restoreState);
}

PlayerSendNotificationTokenMessage::PlayerSendNotificationTokenMessage(std::string_view token)
    : LoggedMessage("player/setnotificationtoken") {
    Add("ntoken", token);
}

PlayerSendAppsFlyerDataMessage::PlayerSendAppsFlyerDataMessage(std::string_view deviceId)
    : LoggedMessage("player/sendappsflyerdata") {
    Add("appsflyer_id", deviceId);
}

RateGameMessage::RateGameMessage(std::string_view email, std::string_view message, int stars)
    : LoggedMessage("player/addrate") {
    Add("email", email);
    Add("message", message);
    Add("stars", stars);
}

BiPopupClickMessage::BiPopupClickMessage(int popupId, std::string_view popupName, std::string_view playerClick)
    : LoggedMessage("player/bipopupclick") {
    // The id is turned into text, so 12 goes in as "12", unlike the integer ids of the two
    // messages below.
    Add("bi_popup_id", std::to_string(popupId));
    Add("bi_popup_name", popupName);
    Add("bi_player_click", playerClick);
}

BiOfferClickMessage::BiOfferClickMessage(std::int64_t offerId, bool isProduct) : LoggedMessage("player/biofferclick") {
    Add("offer_id", offerId);
    // Offers and shop products share the key `offer_id`. Only a product has a `type`; without one
    // the id is that of an offer.
    if (isProduct) Add("type", "Shop");
}

BiGuildJoinFailMessage::BiGuildJoinFailMessage(std::int64_t guildId, std::string_view joinType,
                                               std::string_view failReason, std::optional<std::int64_t> invitationId)
    : LoggedMessage("player/biguildjoinfail") {
    Add("bi_guild_id", guildId);
    Add("bi_join_type", joinType);
    AddUnlessEmpty(*this, "bi_fail_reason", failReason);
    AddIf("bi_invitation_id", invitationId);
}

PlayerConsoleMessage::PlayerConsoleMessage(std::string_view commandLine) : LoggedMessage("player/console") {
    Add("param", commandLine);
}

ChatMessage::ChatMessage(std::string_view text) : NetworkMessage("chat") {
    // The services may not be up yet, and the name is then empty: "hi" becomes ": hi" instead of
    // "Tablet: hi".
    Add("msg", fmt::format("{}: {}", Services::Initialized() ? Services::Core()->DeviceInfo.Name : "", text));
}

}  // namespace Velmora::Messages
