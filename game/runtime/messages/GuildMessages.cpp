/*
 * Builds the guild requests, from search and membership to chat. Each constructor sets the path
 * and adds its parameters; banners and chat ids go through two helpers, so that the messages using
 * them treat a missing value alike. Creating and editing a guild share a protected constructor.
 * What is absent matters here: some parameters are left out rather than sent empty, and fetching a
 * chat treats an id of 0 differently from writing to it.
 */
#include "game/runtime/messages/GuildMessages.h"

#include "game/runtime/messages/Parameters.h"

#include <fmt/ranges.h>

namespace Velmora::Messages {

namespace {

// Joins the raw values of the look with commas, so 3, 0 and 12 become "3,0,12". Without a look no
// parameter is added, which differs from sending an empty one.
void AddBanner(NetworkMessage& message, const std::optional<Bridge::GuildBannerLook>& look) {
    if (look) message.Add("banner_csv", fmt::to_string(fmt::join(look->GetRawData(), ",")));
}

// An empty optional is not equal to 0, so it gets past the comparison and is left to AddIf; only a
// real 0 is stopped here. With `guild2Id` 0 and `bossEventId` 7, just "boss_event_id" is sent.
void AddChatIds(NetworkMessage& message, std::optional<std::int64_t> guild2Id,
                std::optional<std::int64_t> bossEventId) {
    if (guild2Id != 0) message.AddIf("guild2_id", guild2Id);
    if (bossEventId != 0) message.AddIf("boss_event_id", bossEventId);
}

}  // namespace

GuildGetOtherGuildMessage::GuildGetOtherGuildMessage(std::int64_t guildId) : LoggedMessage("guild/getotherguild") {
    Add("guild_id", guildId);
}

GuildSearchMessage::GuildSearchMessage(std::string_view query, std::string_view country)
    : LoggedMessage("guild/search") {
    Add("query", query);
    Add("country", country);
    // The search also tells the server the device's time zone, which the caller does not pass.
    AddUtcOffset(*this);
}

GuildJoinMessage::GuildJoinMessage(std::int64_t guildId, std::optional<std::int64_t> invitationId,
                                   std::string_view joinType)
    : LoggedMessage("guild/join") {
    Add("guild_id", guildId);
    // Joining without an invitation is normal, so the id is optional.
    AddIf("invitation_id", invitationId);
    Add("bi_join_type", joinType);
}

JoinPopupStatusMessage::JoinPopupStatusMessage(std::string_view type) : LoggedMessage("guild/joinpopupstatus") {
    Add("type", type);
}

ApplyToGuildMessage::ApplyToGuildMessage(std::int64_t guildId, std::string_view message)
    : LoggedMessage("guild/applicationcreate") {
    Add("guild_id", guildId);
    Add("message", message);
}

// The action goes out as given, with no check here, so a misspelt word would reach the server.
GuildApplicationHandleMessage::GuildApplicationHandleMessage(std::int64_t applicationId, std::string_view action)
    : LoggedMessage("guild/applicationhandle") {
    Add("application_id", applicationId);
    Add("action", action);
}

// Although it concerns guilds, the path starts with "player/", and the id is written as text.
InviteToGuildMessage::InviteToGuildMessage(std::int64_t playerId, std::string_view message)
    : LoggedMessage("player/invitetoguild") {
    Add("player_id", std::to_string(playerId));
    Add("message", message);
}

RejectInvitationToGuildMessage::RejectInvitationToGuildMessage(std::int64_t invitationId)
    : LoggedMessage("player/rejectinvitationtoguild") {
    Add("invitation_id", std::to_string(invitationId));
}

// The path is "guild/takeover", not one that speaks of creating. Keep it when renaming things
// here, as the server knows the request by it.
GuildCreateMessage::GuildCreateMessage(std::string_view name, std::string_view country, std::string_view description,
                                       const std::optional<Bridge::GuildBannerLook>& look, bool isOpen,
                                       int requiredLevel)
    : GuildCreateMessage("guild/takeover", name, country, description, look, isOpen, requiredLevel) {}

// Common to creating and editing. The order of the string views matters: name, country and
// description have the same type, so the compiler would not notice if a caller swapped them.
GuildCreateMessage::GuildCreateMessage(std::string messageName, std::string_view name, std::string_view country,
                                       std::string_view description, const std::optional<Bridge::GuildBannerLook>& look,
                                       bool isOpen, int requiredLevel)
    : LoggedMessage(std::move(messageName)) {
    Add("name", name);
    Add("country", country);
    Add("desc", description);
    AddBanner(*this, look);
    Add("is_open", int{isOpen});
    Add("req_level", requiredLevel);
}

// Passes no look, so the request has no "banner_csv"; a new banner goes through
// GuildSetBannerMessage.
GuildEditMessage::GuildEditMessage(std::string_view name, std::string_view country, std::string_view description,
                                   bool isOpen, int requiredLevel)
    : GuildCreateMessage("guild/edit", name, country, description, std::nullopt, isOpen, requiredLevel) {}

// Without a look the request is sent with no parameters at all.
GuildSetBannerMessage::GuildSetBannerMessage(const std::optional<Bridge::GuildBannerLook>& look)
    : LoggedMessage("guild/setbanner") {
    AddBanner(*this, look);
}

// This and the next three requests carry the same single parameter; only the path tells what
// happens to the member.
GuildDemoteDeputyMessage::GuildDemoteDeputyMessage(std::int64_t memberId) : LoggedMessage("guild/demotedeputy") {
    Add("member_id", memberId);
}

GuildGiveOwnerMessage::GuildGiveOwnerMessage(std::int64_t memberId) : LoggedMessage("guild/giveowner") {
    Add("member_id", memberId);
}

GuildMakeDeputyMessage::GuildMakeDeputyMessage(std::int64_t memberId) : LoggedMessage("guild/makedeputy") {
    Add("member_id", memberId);
}

GuildRemoveMemberMessage::GuildRemoveMemberMessage(std::int64_t memberId) : LoggedMessage("guild/removemember") {
    Add("member_id", memberId);
}

GuildAddChatMessage::GuildAddChatMessage(std::string_view text, std::optional<std::int64_t> guild2Id,
                                         std::optional<std::int64_t> bossEventId, bool isTournament)
    : LoggedMessage("guild/addchat") {
    Add("msg", text);
    AddChatIds(*this, guild2Id, bossEventId);
    // Sent for each line of text, as 0 too, unlike in the translation request, where it may be
    // missing.
    Add("is_tournament", int{isTournament});
}

// Uses the same path as a line of text, but with an empty "msg" and the share parameters added.
// The ids are not filtered here, so a `guild2Id` of 0 is sent as 0.
GuildAddChatMessage::GuildAddChatMessage(std::string_view shareInfo, std::int64_t battleId, std::int64_t guild2Id,
                                         int lineNo, const std::optional<std::string>& name, std::optional<int> shields)
    : LoggedMessage("guild/addchat") {
    Add("msg", "");
    Add("share_info", shareInfo);
    Add("share_battle_id", battleId);
    Add("share_guild2_id", guild2Id);
    Add("share_line_no", lineNo);
    // Name and shields are optional, as not every shared item has to bring them.
    AddIf("share_name", name);
    AddIf("share_shields", shields);
}

// Starts from the constructor without parameters, which sets the path. It does not use AddChatIds,
// since that would drop an id of 0 and spell the guild's parameter differently.
GuildGetChatMessage::GuildGetChatMessage(int offset, std::optional<std::int64_t> guild2Id,
                                         std::optional<std::int64_t> bossEventId, bool isTournament)
    : GuildGetChatMessage() {
    Add("offset", offset);
    AddIf("guild2Id", guild2Id);  // the server's spelling, in this request only
    AddIf("boss_event_id", bossEventId);
    Add("is_tournament", int{isTournament});
}

GuildTranslateChatMessage::GuildTranslateChatMessage(std::uint64_t messageId, std::optional<std::int64_t> guild2Id,
                                                     std::optional<std::int64_t> bossEventId,
                                                     std::optional<bool> isTournament)
    : LoggedMessage("guild/translatechat") {
    Add("msg_id", std::to_string(messageId));
    AddChatIds(*this, guild2Id, bossEventId);
    // Three cases: nothing is sent when the caller does not say, 0 for false and 1 for true.
    if (isTournament.has_value()) Add("is_tournament", int{*isTournament});
}

// Pinning and unpinning are one request, told apart by "pin" being 1 or 0.
PinChatMessage::PinChatMessage(std::uint64_t messageId, bool pin) : LoggedMessage("guild/pinchat") {
    Add("msg_id", std::to_string(messageId));
    Add("pin", int{pin});
}

}  // namespace Velmora::Messages
