// A player's accounts at the games services and the social network, and their friends there.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <sstream>
#include <utility>

namespace Server {

namespace {

// The inner key is the kind and the value the account id. Link erases the entry when an account is
// taken off, so no entry holds "NULL".
constexpr std::string_view Accounts = "accounts";  // in Player::Own: the account's id for each kind
constexpr std::string_view SocialKind = "facebook_id";
// The place of a kind decides its bit: "apple_id" counts 1, "google_id" 2 and "facebook_id" 4.
// FriendRewards.cpp tests for that 4, so a new kind belongs at the end.
constexpr std::string_view Kinds[] = {"apple_id", "google_id", SocialKind};  // in the order of their bits in "platform"
constexpr std::string_view NoAccount = "NULL";
constexpr std::string_view OwnPeoplesPrefix = "social-";  // the world's own person 102 is "social-102" there

// Searches the players one by one and gives the first who has this account, or null. An empty id
// belongs to nobody, so the callers can pass on a kind that the request leaves blank.
Player* OwnerOf(World& world, std::string_view kind, std::string_view accountId) {
    for (auto& [id, player] : world.Players)
        if (!accountId.empty() && TextIn(std::as_const(player.Own)[Accounts], kind) == accountId) return &player;
    return nullptr;
}

// Sets or, for "NULL", takes off one account. "platform" is then worked out anew from the accounts
// that are left, so the two cannot drift apart.
void Link(Player& player, std::string_view kind, std::string_view accountId) {
    Document& accounts = player.Own[Accounts];
    if (accountId == NoAccount)
        accounts.stable_erase(kind);
    else
        accounts[kind] = accountId;
    std::int64_t bits = 0;
    // With an Apple and a Facebook account this gives 1 | 4 = 5; without any it stays 0.
    for (std::size_t bit = 0; bit < std::size(Kinds); ++bit) bits |= std::int64_t{accounts.contains(Kinds[bit])} << bit;
    player.Wire["platform"] = bits;
}

// There is no network to ask whether the token is good.
bool LacksSocialToken(const Document& request) {
    // Taking the account off, which is asked with "NULL", needs no token, and neither does a
    // request without a Facebook id.
    const std::string_view id = TextIn(request, SocialKind);
    return !id.empty() && id != NoAccount && TextIn(request, "fb_tkn").empty();
}

// If the ids of two kinds belong to different players, the later one in Kinds wins, since it
// overwrites "login". Without an owner the answer has no "login".
void LogInByAccount(const Call& call, Document& answer) {
    if (LacksSocialToken(call.Request)) return Refuse(answer, "This account is not signed in.");
    for (const std::string_view kind : Kinds)
        if (const Player* owner = OwnerOf(call.World, kind, TextIn(call.Request, kind)))
            answer["login"] = {{"id", owner->Id()}, {"token", owner->Token}};
}

void SetAccounts(const Call& call, Document& answer) {
    if (LacksSocialToken(call.Request)) return Refuse(answer, "This account is not signed in.");
    // This first pass changes nothing. It ends the task at the first account that another player
    // holds unless "confirm" is set, so a request that still needs the player's consent leaves no
    // account half moved.
    for (const std::string_view kind : Kinds) {
        const Player* owner = OwnerOf(call.World, kind, TextIn(call.Request, kind));
        if (owner && owner != call.Sender && !NumberIn(call.Request, "confirm")) {
            answer["set_platform_id"] = "need-confirm";
            return;
        }
    }
    for (const std::string_view kind : Kinds) {
        const std::string_view accountId = TextIn(call.Request, kind);
        // The former owner loses the account in the same step in which the sender gets it.
        // Otherwise two players would hold it, and OwnerOf would find just the first of them.
        if (Player* owner = OwnerOf(call.World, kind, accountId); owner && owner != call.Sender) {
            Link(*owner, kind, NoAccount);
            call.World.Tell(owner->Id(),
                            {{"player", Only(owner->Wire, {"id", "platform"})},
                             {"ysmg", "Your account has been linked to another hero."}},
                            call.Now);
        }
        // An empty id leaves the sender's account of this kind as it is, "NULL" takes it off, and
        // another id replaces it.
        if (!accountId.empty()) Link(*call.Sender, kind, accountId);
    }
    answer["player"] = Only(call.Sender->Wire, {"id", "platform"});
}

// A linked player goes first, then the number after the prefix counts: "social-102" gives 102.
// Numbers from FirstPlayerId on give 0, so the prefix leads to no new player.
PlayerId PersonBehind(World& world, std::string_view socialId) {  // 0: nobody
    if (const Player* player = OwnerOf(world, SocialKind, socialId)) return player->Id();
    const PlayerId id = socialId.starts_with(OwnPeoplesPrefix) ? IdOf(socialId.substr(OwnPeoplesPrefix.size())) : 0;
    return id < FirstPlayerId ? id : 0;
}

void FindFriends(const Call& call, Document& answer) {
    // The list is kept with the player, so a request without "facebookid_csv" searches the last
    // one sent.
    Document& known = call.Sender->Own["social_friends"];
    if (const std::string_view sent = TextIn(call.Request, "facebookid_csv"); !sent.empty()) known["ids"] = sent;

    // Set even if no friend is found, because CountFriends in FriendRewards.cpp takes the number
    // of friends from the size of this document.
    answer["player2facebook"] = Document();
    std::istringstream ids{std::string(TextIn(known, "ids"))};
    for (std::string socialId; std::getline(ids, socialId, ',');) {
        const PlayerId id = PersonBehind(call.World, socialId);
        const auto profile = DescribeProfile(call.World, id, call.Now);
        if (!profile || id == call.Sender->Id()) continue;
        // The key is the person's id, so somebody listed twice counts as one friend.
        DocumentAt(answer, "player2facebook")[Key(id)] = socialId;
        DocumentAt(answer, "pinfo")[Key(id)] = *profile;
    }
}

const Registered registered{{.Tasks = {{"unlogged/loginbyplatformid", LogInByAccount},
                                       {"logged/player/setplatformid", SetAccounts},
                                       {"logged/player/fbfriends", FindFriends}}}};

}  // namespace

}  // namespace Server
