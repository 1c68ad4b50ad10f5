#pragma once
#include "game/runtime/actions/Actions.h"
#include "game/runtime/actions/AskedIds.h"

#include <optional>
#include <set>

namespace Velmora {

namespace Bridge {
class ChatEntry;
class Guild;
struct GuildBannerLook;
}  // namespace Bridge

// Guilds, their chats, and gifts. A callback without a parameter runs on success only. Unless said otherwise, an action
// whose check fails calls nobody back.
class GuildActions final : public Actions {
public:
    using Actions::Actions;

    // ---- Chats. `otherGuildId` names the chat with an opponent, `eventId` that of a boss event; with neither it is
    // the guild's own.

    void GetGuildChat();
    // Fetches what lies before the `messagesCount` entries that the client holds.
    void GetGuildChat(int messagesCount, std::optional<std::int64_t> otherGuildId, std::optional<std::int64_t> eventId,
                      bool isTournament, Callback<> onRefused = {});
    // Never an empty one.
    void SendGuildChat(std::string_view message, std::optional<std::int64_t> otherGuildId,
                       std::optional<std::int64_t> eventId, bool isTournament, Callback<> onRefused = {});
    void TranslateGuildChat(std::uint64_t messageId, std::optional<std::int64_t> otherGuildId,
                            std::optional<std::int64_t> eventId, std::optional<bool> isTournament);
    void PinMessage(std::uint64_t messageId, bool pin);
    void ShareInfo(std::string_view type, std::int64_t battleId, std::int64_t otherGuildId, int lineNo,
                   const std::optional<std::string>& name, std::optional<int> shields, Callback<Verdict> onFinish);
    void ShareCritAttack(std::int64_t battleId, std::int64_t otherGuildId, int lineNo, const std::string& attackedName,
                         int shields, Callback<Verdict> onFinish = {});
    void ShareBattleLine(std::int64_t battleId, std::int64_t otherGuildId, int lineNo, Callback<Verdict> onFinish = {});

    // ---- Finding guilds

    // Empties the last result and announces that; also asks which guilds the player has left.
    void GuildsSearch(std::string_view name, std::string_view country, Callback<bool> onFinish = {});
    void GetGuildsLeft(Callback<> onFinished = {});
    // All three only for an id above 0.
    void GetGuildInfo(std::int64_t guildId, Callback<> onInfoReceived = {}, Callback<> onRefused = {});
    // Call this at any redraw, since it asks only once on a connection, and listen to Bridge::Guilds for the answer.
    void GetMissingGuild(std::int64_t guildId);
    void GetGuildHistory(std::int64_t guildId, Callback<> onRefused = {});
    void JoinPopupStatus(std::string_view type);  // how the recommendation was shown

    // ---- Creating, editing and joining. Creating and joining block the input, and restart the game on success, so
    // that every screen starts from the new guild.

    void CreateGuild(std::string_view name, std::string_view description, const Bridge::GuildBannerLook& guildBanner,
                     int reqLevel, bool isOpen);
    void EditGuild(std::string_view name, std::string_view description, int reqLevel, bool isOpen,
                   Callback<Verdict> onFinish = {});
    void SetGuildBannerLook(const Bridge::GuildBannerLook& look);  // the own guild has it at once
    // `onFinish` runs before the restart, and with false for a failed check too.
    void JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId, bool tutorialActive,
                   Callback<Verdict> onFinish, bool showWelcomeInGuildAnimation);

    // ---- Members

    void RemoveGuildMember(std::int64_t guildMemberId, Callback<Verdict> onRemoved = {});  // they are gone at once
    // For the guild master only, who loses that role at once by handing it over.
    void MakeGuildMaster(std::int64_t guildMemberId);
    void MakeDeputy(std::int64_t guildMemberId);
    void DemoteDeputy(std::int64_t guildMemberId);

    // ---- Invitations and applications

    void GetInvitationList();
    void InviteToGuild(std::int64_t playerId, std::string_view message, Callback<Verdict> onFinish = {});
    void RejectInvitationToGuild(std::int64_t invitationId);
    void GetApplicationList();
    // Until the answer is here, another application to the same guild is dropped.
    void ApplyToGuild(std::int64_t guildId, std::string_view message, Callback<> onSuccess = {});
    void ConfirmGuildApplication(std::int64_t applicationId, Callback<Verdict> onFinish = {});
    void RejectGuildApplication(std::int64_t applicationId, Callback<Verdict> onFinish = {});

    // ---- Gifts

    // `number` is that of one of the three gifts that a roll has offered, from 1. False for any other number, and while
    // the answer to the last call is awaited.
    bool SendBattleGift(int number, Callback<Verdict> onFinish = {});
    void GetGifts();
    // Takes the gift out at once, unannounced, and blocks the input. For a gift with an OnUse it runs that instead of
    // asking the server, and `onSuccess` never runs. False: the gift is gone, and the player has been told.
    bool CollectGift(std::int64_t id, Callback<> onSuccess = {});

private:
    bool EnsureGuildName(std::string_view name) const;
    bool EnsurePlayer() const;
    bool EnsureValidData(std::int64_t guildMemberId) const;  // for a change of the member's role
    std::shared_ptr<Bridge::Guild> OwnGuild() const;
    // Looks for such an entry that the player has posted since this call.
    Look HasPostedSince(std::function<bool(const Bridge::ChatEntry&)> isIt) const;
    void HandleApplication(std::int64_t id, std::string_view action, Callback<Verdict> onFinish);

    AskedIds _askedGuilds;
    std::set<std::int64_t> _applying;  // to these guilds, without an answer yet
    Latest _giftToSend;
};

}  // namespace Velmora
