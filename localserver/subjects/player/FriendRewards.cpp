// What friends bring: the rewards for linking the social network and for friends who play too, and friend codes.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t FacebookBit = 4;  // of "platform"
constexpr std::int64_t CodeEnergy = 25;

// Gives false when the player has had the reward already.
bool GrantOnce(const World& world, Player& player, const Document& entry, Document& answer) {
    const std::int64_t taken = NumberIn(player.Wire, "fbreward_tkn"),
                       bit = std::int64_t{1} << (NumberIn(entry, "no") - 1);
    if (taken & bit) return false;
    GrantReward(world, player, DocumentIn(entry, "reward"), answer);
    player.Wire["fbreward_tkn"] = taken | bit;
    DocumentAt(answer, "player")["fbreward_tkn"] = taken | bit;
    return true;
}

// No client asks for this reward, so it comes with the link.
void RewardLink(const Call& call, Document& answer) {
    if (!(NumberIn(call.Sender->Wire, "platform") & FacebookBit)) return;
    for (const auto& entry : ListIn(call.World.StaticData, "static_facebookfriendsreward"))
        if (NumberIn(entry.as_object(), "for_fb_conn")) GrantOnce(call.World, *call.Sender, entry.as_object(), answer);
}

void CountFriends(const Call& call, Document& answer) {
    call.Sender->Own.Number("friends_count") = std::ssize(DocumentIn(answer, "player2facebook"));
}

void Collect(const Call& call, Document& answer) {
    for (const auto& listed : ListIn(call.World.StaticData, "static_facebookfriendsreward")) {
        const Document& entry = listed.as_object();
        if (NumberIn(entry, "no") != NumberIn(call.Request, "no") || NumberIn(entry, "for_fb_conn")) continue;
        if (call.Sender->Own.Number("friends_count") < NumberIn(entry, "required_friends_count"))
            Refuse(answer, "You need more friends for this reward.");
        else if (!GrantOnce(call.World, *call.Sender, entry, answer))
            Refuse(answer, "You have had this reward already.");
        return;
    }
    Refuse(answer, "There is no such reward.");
}

// Any code counts as somebody's. The client shows a status that is not "ok", so a refusal needs no "ysmg".
void UseCode(const Call& call, Document& answer) {
    const std::string_view code = TextIn(call.Request, "code");
    boost::json::array& used = call.Sender->Own.List("friend_codes");
    const bool isNew = !code.empty() && std::ranges::count(used, boost::json::value(code)) == 0;
    answer["friend_code_status"] = isNew ? "ok" : "You have used this code already.";
    if (!isNew) return;
    used.emplace_back(code);
    GrantReward(call.World, *call.Sender, {{"en", CodeEnergy}}, answer);
}

void Welcome(World&, Player& player, std::int64_t) { player.Wire["fbreward_tkn"] = 0; }

const Registered registered{
    {.Data = "FriendRewards.json",
     .Welcome = Welcome,
     .Tasks = {{"logged/player/collectfacebookfriendsreward", Collect}, {"logged/player/userfriendcode", UseCode}},
     .Additions = {{"logged/player/setplatformid", RewardLink}, {"logged/player/fbfriends", CountFriends}}}};

}  // namespace

}  // namespace Server
