// Requests that keep the client running: its start, its reports, and the developers' tools.
#pragma once
#include "framework/net/messages/NetworkMessage.h"

namespace Velmora::Messages {

// ---- The start

struct NoopMessage : UnLoggedMessage {
    NoopMessage() : UnLoggedMessage("nop") { IsAskedAnew = true; }
};

struct StartupConfigMessage : UnLoggedMessage {
    StartupConfigMessage() : UnLoggedMessage("getpreconfig") { IsAskedAnew = true; }
};

// `token` is the stored login token, or empty.
struct GetStaticDataMessage : UnLoggedMessage {
    GetStaticDataMessage(std::string_view token, std::string_view language);
};

struct CheckForMaintenanceMessage : UnLoggedMessage {
    CheckForMaintenanceMessage() : UnLoggedMessage("checkmaintenance") { IsAskedAnew = true; }
};

struct CheckLatestVersion : UnLoggedMessage {
    CheckLatestVersion() : UnLoggedMessage("getlatestclientversion") {}
};

struct GetClientStringsMessage : UnLoggedMessage {
    explicit GetClientStringsMessage(std::string_view language);
};

// `platform` is sent in place of the one that every message has.
struct GetFilesInfoMessage : UnLoggedMessage {
    GetFilesInfoMessage(std::string_view platform, int quality);
};

// `battleMessageIds` has the id and the message index of each known battle: "12,31,13,0".
struct BackgroundRestoreMessage : LoggedMessage {
    explicit BackgroundRestoreMessage(std::string_view battleMessageIds);
};

// ---- Reports

struct SaveTutorialStepMessage : LoggedMessage {
    explicit SaveTutorialStepMessage(std::optional<int> restoreState);
};

struct PlayerSendNotificationTokenMessage : LoggedMessage {
    explicit PlayerSendNotificationTokenMessage(std::string_view token);
};

struct PlayerSendAppsFlyerDataMessage : LoggedMessage {
    explicit PlayerSendAppsFlyerDataMessage(std::string_view deviceId);
};

struct RateGameMessage : LoggedMessage {
    RateGameMessage(std::string_view email, std::string_view message, int stars);
};

struct BiPopupClickMessage : LoggedMessage {
    BiPopupClickMessage(int popupId, std::string_view popupName, std::string_view playerClick);
};

struct BiOfferClickMessage : LoggedMessage {
    BiOfferClickMessage(std::int64_t offerId, bool isProduct);
};

struct BiGuildJoinFailMessage : LoggedMessage {
    BiGuildJoinFailMessage(std::int64_t guildId, std::string_view joinType, std::string_view failReason,
                           std::optional<std::int64_t> invitationId);
};

// ---- For developers

struct PlayerConsoleMessage : LoggedMessage {
    explicit PlayerConsoleMessage(std::string_view commandLine);
};

struct PlayerNetTest : LoggedMessage {
    PlayerNetTest() : LoggedMessage("player/nettest") {}
};

// Puts the device's name before the text.
struct ChatMessage : NetworkMessage {
    explicit ChatMessage(std::string_view text);
};

struct ChatMultiTestMessage : NetworkMessage {
    explicit ChatMultiTestMessage(std::string_view text) : NetworkMessage("chatmultitest") { Add("msg", text); }
};

}  // namespace Velmora::Messages
