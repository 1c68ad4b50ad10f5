/*
 * Stores the invitations that players receive, lists them for the client and removes those that
 * are rejected or settled. They lie in the guest's own document under the id of the inviting
 * guild, so a guild has at most one per player and a new one replaces the old. Each way of telling
 * a client goes through AddInvitations, which also tidies the store.
 */
#include "localserver/subjects/guild/Invitations.h"

#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

constexpr std::string_view Invitations = "invitations";  // in Player::Own, by the id of their guild

// The counter is in World::Saved, apart from any player, so ids differ between guests too. `words`
// brings the text and "is_auto". The result refers into the guest's document and holds only until
// that changes.
const Document& Invite(World& world, Player& guest, GuildId guild, PlayerId sender, const Document& words) {
    Document invitation{{"invitation_id", ++world.Saved.Number("invitation_id")},
                        {"from_user", Document{{"id", sender}}},
                        {"to_guild", Document{{"id", guild}}}};
    Add(invitation, words);
    return (guest.Own[Invitations][Key(guild)] = std::move(invitation)).as_object();
}

// Adds the guild and the sender too: without them the client can neither show nor accept an invitation.
void AddInvitations(const World& world, Player& player, Document& news, std::int64_t now) {
    // Whoever has joined the guild needs its invitation no longer.
    player.Own[Invitations].stable_erase(Key(player.Guild()));
    boost::json::array list;
    for (const auto& [guild, invitation] : player.Own[Invitations]) {
        // Only hidden, not erased: it appears again once a day has passed since joining.
        if (NumberIn(invitation.as_object(), "is_auto") != 0 && HasJustJoined(player, now)) continue;
        list.push_back(invitation);
        AddGuildOutline(world, IdOf(guild), TextIn(player.Wire, "cc"), news, now);
        DocumentAt(DocumentAt(news, "guilds"), guild)["invitation_exists"] = 1;
        AddProfile(world, NumberIn(DocumentIn(invitation.as_object(), "from_user"), "id"), news, now);
    }
    news["invitation_list"] = std::move(list);
}

void Welcome(World& world, Player& player, std::int64_t) {
    // The master of each guild is the sender, so the guilds must have their people by now.
    for (const auto& [guild, words] : DocumentIn(world.Content, "FirstInvitations"))
        Invite(world, player, IdOf(guild), MasterOf(world, IdOf(guild)), words.as_object());
}

void GetList(const Call& call, Document& answer) { AddInvitations(call.World, *call.Sender, answer, call.Now); }

void Reject(const Call& call, Document& answer) {
    Document& invitations = call.Sender->Own[Invitations];
    for (auto entry = invitations.begin(); entry != invitations.end(); ++entry) {
        if (entry->value().at("invitation_id") != NumberIn(call.Request, "invitation_id")) continue;
        DocumentAt(DocumentAt(answer, "guilds"), entry->key())["invitation_exists"] = 0;
        // The key is used above because the erasure invalidates the entry, and the loop must end
        // here for the same reason. An unknown id changes nothing, and the answer is just the
        // list.
        invitations.stable_erase(entry);
        break;
    }
    GetList(call, answer);
}

// The world's own people never answer an invitation.
void Deliver(const Call& call, Document& answer) {
    const auto guest = call.World.Players.find(NumberIn(call.Request, "player_id"));
    // An answer that already has an "invitation_status" brings no invitation.
    if (!TextIn(answer, "invitation_status").empty() || guest == call.World.Players.end()) return;
    Document news;
    news["new_invitation"] = Invite(call.World, guest->second, call.Sender->Guild(), call.Sender->Id(),
                                    {{"m", TextIn(call.Request, "message")}, {"is_auto", 0}});
    AddInvitations(call.World, guest->second, news, call.Now);
    call.World.Tell(guest->first, news, call.Now);
}

const Registered registered{
    {.Welcome = Welcome,
     .Tasks = {{"logged/player/invitationgetlist", GetList}, {"logged/player/rejectinvitationtoguild", Reject}},
     .Additions = {{LoginTask, GetList}, {"logged/player/invitetoguild", Deliver}}}};

}  // namespace

// True for automatic invitations as well, even while AddInvitations hides them.
bool IsInvitedTo(const Player& player, GuildId guild) { return player.Own[Invitations].contains(Key(guild)); }

}  // namespace Server
