/*
 * Runs the season pass: rolls add points, points reach tiers, and each tier has a normal and a
 * premium reward that can be taken once. All of a player's progress lies in "spass" of the
 * player's Wire: the points, the end of the premium pass and one bit mask of taken tiers for each
 * track. Claim checks and changes it on request. At the season's end SettlePass turns what is left
 * into gifts for each player, and only then does BeginPass empty the passes and announce the new
 * tiers and ranking.
 */
#include "localserver/subjects/season/SeasonPass.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/player/Rewards.h"
#include "localserver/subjects/season/PlayerRanking.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t UnclaimedTierLayout = 12;

// Ties together the names that one track has in three places: the tier's number in the request,
// the reward in the tier, and the mask of taken tiers in the pass.
struct Track {
    std::string_view Request, Reward, Taken;
    bool IsPremium;
};
constexpr Track Tracks[] = {{"no_normal", "normal", "tkn_n", false}, {"no_premium", "premium", "tkn_p", true}};

// Every season has the same ones.
const boost::json::array& Tiers(const World& world) { return ListIn(world.Content, "PassTiers"); }

// Tier 1 has the lowest bit and tier 3 the value 4, so a mask of 5 means that tiers 1 and 3 are
// taken. Numbers must start from 1, since 0 would shift by -1.
std::int64_t BitOf(std::int64_t number) { return std::int64_t{1} << (number - 1); }

void ListTiers(World& world, std::int64_t /*now*/) {
    boost::json::array listed;
    // Reads the running season through LastKnownSeason, so that must be set before. While season 4
    // runs, the tiers are listed five times, for seasons 1 to 5.
    for (std::int64_t season = 1; season <= LastKnownSeason(world); ++season)
        for (const auto& tier : Tiers(world)) listed.emplace_back(tier).as_object()["season_no"] = season;
    world.StaticData["static_seasonpasses"] = std::move(listed);
}

void TellPass(const Player& player, Document& news) {
    Add(DocumentAt(news, "player"), Only(player.Wire, {"id", "spass"}));
}

// Gives false, with a refusal in the answer, unless the player gets the reward.
bool Claim(const Call& call, const Track& track, std::int64_t number, Document& answer) {
    Player& player = *call.Sender;
    // A copy, good for the checks only. The taken bit has to be written to the player's Wire at
    // the end.
    const Document pass = DocumentIn(player.Wire, "spass");
    const auto& tiers = Tiers(call.World);
    const auto tier = std::ranges::find_if(tiers, [&](const auto& one) { return one.at("no") == number; });
    const auto refuse = [&](std::string_view why) {
        Refuse(answer, why);
        return false;
    };
    if (tier == tiers.end() || NumberIn(pass, "pts") < NumberIn(tier->as_object(), "pts"))
        return refuse("You have not reached this tier.");
    const std::int64_t bit = BitOf(number);
    if (NumberIn(pass, track.Taken) & bit) return refuse("You have taken this reward already.");
    if (track.IsPremium && NumberIn(pass, "ex") <= call.Now) return refuse("This reward needs the season pass.");

    const Document& reward = DocumentIn(tier->as_object(), track.Reward);
    const std::int64_t points = NumberIn(reward, "score");
    // This can still fail, so it comes before the reward is granted and the tier marked. After a
    // failure the player can claim the tier again.
    if (points > 0 && !AddAttackPoints(call.World, player, points, answer, call.Now)) return false;
    GrantReward(call.World, player, reward, answer);
    NumberAt(DocumentAt(player.Wire, "spass"), track.Taken) |= bit;
    return true;
}

void Collect(const Call& call, Document& answer) {
    // A request may name a tier for both tracks. The normal one goes first, and if it is refused
    // the premium one is not tried.
    for (const Track& track : Tracks)
        if (const std::int64_t number = NumberIn(call.Request, track.Request))
            if (!Claim(call, track, number, answer)) break;
    // After a refusal too: the client has marked the reward as taken already.
    TellPass(*call.Sender, answer);
}

// A roll brings one for each energy that it stakes.
void AddPointsOfRoll(const Call& call, Document& answer) {
    if (answer.contains("move")) AddSeasonPoints(*call.Sender, NumberIn(call.Request, "multiplier"), answer);
}

// What a player has reached but not claimed comes as gifts. Attack points and season points end with their season.
void SettlePass(World& world, Player& player, Document& news, std::int64_t now) {
    const Document pass = DocumentIn(player.Wire, "spass");
    for (const auto& entry : Tiers(world))
        for (const Track& track : Tracks) {
            const Document& tier = entry.as_object();
            if (NumberIn(pass, "pts") < NumberIn(tier, "pts")) continue;
            if (NumberIn(pass, track.Taken) & BitOf(NumberIn(tier, "no"))) continue;
            // Compared with the season's start and not with now: a pass bought in this season ends
            // with it, so by now it has usually run out. One that ended just as this season began
            // does not count.
            if (track.IsPremium && NumberIn(pass, "ex") <= SeasonStart(world)) continue;
            Document reward = DocumentIn(tier, track.Reward);
            // Set on a copy, since the tiers in the world's content serve all players and seasons.
            reward["xp"] = XpOf(player, reward);
            if (const Document gift = GiftOf(reward); !gift.empty())
                GiveSeasonGift(world, player, UnclaimedTierLayout, gift, now);
        }
    // Only the news shows an empty pass here. The player's own keeps its points, because
    // SettleRanking may still have to read them for this player and for others.
    news["player"] = Document{{"id", player.Id()}, {"spass", EmptyPass()}};
}

// The old passes end only now, since each player's place is judged by the points of all.
void BeginPass(World& world, Document& news, std::int64_t now) {
    // The passes are emptied before AddPlayerRanking, so that the ranking sent with the news is
    // that of the new season.
    for (auto& [id, player] : world.Players) player.Wire["spass"] = EmptyPass();
    ListTiers(world, now);
    Add(news, Only(world.StaticData, {"static_seasonpasses"}));
    AddPlayerRanking(world, news, now);
}

const AtSeasonEnd atSeasonEnd{SettlePass, BeginPass};
const Registered registered{{.Data = "SeasonPass.json",
                             .Open = ListTiers,
                             .Tasks = {{"logged/player/collectseasonpass", Collect}},
                             .Additions = {{"logged/battle/move", AddPointsOfRoll},
                                           {"logged/tournament/move", AddPointsOfRoll},
                                           {"logged/bossevent/move", AddPointsOfRoll}}}};

}  // namespace

void AddSeasonPoints(Player& player, std::int64_t points, Document& answer) {
    Document& pass = DocumentAt(player.Wire, "spass");
    // Both counts get the same sum: tiers are reached by "pts", while the ranking reads "ptsrank".
    const std::int64_t sum = NumberAt(pass, "pts") += points;
    pass["ptsrank"] = sum;
    TellPass(player, answer);
}

}  // namespace Server
