// Requests about guilds: finding and joining one, running it, and its chats.
#pragma once
#include "framework/net/messages/NetworkMessage.h"
#include "game/model/guild/GuildBannerLook.h"

namespace Velmora::Messages {

// ---- Looking at guilds

struct GuildGetInfoMessage : LoggedMessage {
    GuildGetInfoMessage() : LoggedMessage("guild/getinfo") {}
};

struct GuildGetMembersMessage : LoggedMessage {
    GuildGetMembersMessage() : LoggedMessage("guild/getmembers") {}
};

struct GuildGetOtherGuildMessage : LoggedMessage {
    explicit GuildGetOtherGuildMessage(std::int64_t guildId);
};

struct GetGuildHistoryMessage : LoggedMessage {
    explicit GetGuildHistoryMessage(std::int64_t guildId) : LoggedMessage("guild/gethistory") { Add("id", guildId); }
};

struct GuildLeftListMessage : LoggedMessage {
    GuildLeftListMessage() : LoggedMessage("guild/leftlist") {}
};

struct GuildSearchMessage : LoggedMessage {
    GuildSearchMessage(std::string_view query, std::string_view country);
};

// ---- Joining

struct GuildJoinMessage : LoggedMessage {
    GuildJoinMessage(std::int64_t guildId, std::optional<std::int64_t> invitationId, std::string_view joinType);
};

struct JoinPopupStatusMessage : LoggedMessage {
    explicit JoinPopupStatusMessage(std::string_view type);
};

struct ApplyToGuildMessage : LoggedMessage {
    ApplyToGuildMessage(std::int64_t guildId, std::string_view message);
};

struct GetApplicationListMessage : LoggedMessage {
    GetApplicationListMessage() : LoggedMessage("guild/applicationsget") {}
};

// `action` is "accept" or "reject".
struct GuildApplicationHandleMessage : LoggedMessage {
    GuildApplicationHandleMessage(std::int64_t applicationId, std::string_view action);
};

struct InviteToGuildMessage : LoggedMessage {
    InviteToGuildMessage(std::int64_t playerId, std::string_view message);
};

struct GetInvitationListMessage : LoggedMessage {
    GetInvitationListMessage() : LoggedMessage("player/invitationgetlist") {}
};

struct RejectInvitationToGuildMessage : LoggedMessage {
    explicit RejectInvitationToGuildMessage(std::int64_t invitationId);
};

// ---- Running a guild

struct GuildCreateMessage : LoggedMessage {
    GuildCreateMessage(std::string_view name, std::string_view country, std::string_view description,
                       const std::optional<Bridge::GuildBannerLook>& look, bool isOpen, int requiredLevel);

protected:
    GuildCreateMessage(std::string messageName, std::string_view name, std::string_view country,
                       std::string_view description, const std::optional<Bridge::GuildBannerLook>& look, bool isOpen,
                       int requiredLevel);
};

struct GuildEditMessage : GuildCreateMessage {
    GuildEditMessage(std::string_view name, std::string_view country, std::string_view description, bool isOpen,
                     int requiredLevel);
};

struct GuildSetBannerMessage : LoggedMessage {
    explicit GuildSetBannerMessage(const std::optional<Bridge::GuildBannerLook>& look);
};

struct GuildDemoteDeputyMessage : LoggedMessage {
    explicit GuildDemoteDeputyMessage(std::int64_t memberId);
};

struct GuildGiveOwnerMessage : LoggedMessage {
    explicit GuildGiveOwnerMessage(std::int64_t memberId);
};

struct GuildMakeDeputyMessage : LoggedMessage {
    explicit GuildMakeDeputyMessage(std::int64_t memberId);
};

struct GuildRemoveMemberMessage : LoggedMessage {
    explicit GuildRemoveMemberMessage(std::int64_t memberId);
};

// ---- Chats. `guild2Id` names the chat with an opponent, `bossEventId` that of a boss event; with neither it is the
// guild's own.

struct GuildAddChatMessage : LoggedMessage {
    // A line of text. An id of 0 counts as none.
    GuildAddChatMessage(std::string_view text, std::optional<std::int64_t> guild2Id,
                        std::optional<std::int64_t> bossEventId, bool isTournament);
    // A shared item, of the kind `shareInfo`.
    GuildAddChatMessage(std::string_view shareInfo, std::int64_t battleId, std::int64_t guild2Id, int lineNo,
                        const std::optional<std::string>& name, std::optional<int> shields);
};

struct GuildGetChatMessage : LoggedMessage {
    GuildGetChatMessage() : LoggedMessage("guild/getchat") {}
    // `offset` is the number of entries that the client holds. Here an id of 0 is sent.
    GuildGetChatMessage(int offset, std::optional<std::int64_t> guild2Id, std::optional<std::int64_t> bossEventId,
                        bool isTournament);
};

// An id of 0 counts as none.
struct GuildTranslateChatMessage : LoggedMessage {
    GuildTranslateChatMessage(std::uint64_t messageId, std::optional<std::int64_t> guild2Id,
                              std::optional<std::int64_t> bossEventId, std::optional<bool> isTournament);
};

struct PinChatMessage : LoggedMessage {
    PinChatMessage(std::uint64_t messageId, bool pin);
};

}  // namespace Velmora::Messages
