/*
 * Ranks the players by the season points in their passes and fills the list up to 50 with the
 * world's own people, whose points follow from their id, the season and the day. Nothing is
 * stored: Ranking builds the list anew for each request, for the news and for each player whom the
 * season's end settles. The places become "season_rank_pos" for the client, and in SettleRanking
 * they choose the gifts. Settling needs the passes as the season left them, so no pass may be
 * emptied before the last player is settled.
 */
#include "localserver/subjects/season/PlayerRanking.h"

#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/player/History.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <cmath>

namespace Server {

namespace {

constexpr std::size_t Places = 50;
constexpr std::int64_t TrophyPlaces = 3;
constexpr std::int64_t RankLayout = 8, TrophyLayout = 10;

struct Entry {
    PlayerId Id;
    std::int64_t Points;
};

// Each person gains the same on each day. A few play so much that they get almost twice as far as the end of the pass;
// most play little.
std::int64_t MadeUpPoints(const World& world, PlayerId id, std::int64_t now) {
    constexpr std::int64_t MostZeal = 43;
    const double zeal = static_cast<double>(1 + (id * 37 + SeasonNumber(world) * 11) % MostZeal) / MostZeal;
    // The last second of the season is the latest that counts, since SeasonDayAt starts again from
    // 1 once the end is reached.
    const std::int64_t day = SeasonDayAt(world, std::min(now, SeasonEnd(world) - 1));
    const std::int64_t lastDay = SeasonDayAt(world, SeasonEnd(world) - 1);
    const std::int64_t lastTier = NumberIn(ListIn(world.Content, "PassTiers").back().as_object(), "pts");
    // The fifth power keeps most people low: a remainder of 21 makes zeal 22/43 and the factor
    // about 0.07, while a remainder of 42 makes it 2. The points are multiplied by the day before
    // the division, since day / lastDay in whole numbers would be 0 until the last day.
    return static_cast<std::int64_t>(2 * std::pow(zeal, 5) * static_cast<double>(lastTier * day / lastDay));
}

// The best first: every player who has points, and the world's own people to fill it up.
std::vector<Entry> Ranking(const World& world, std::int64_t now) {
    std::vector<Entry> ranking;
    for (const auto& [id, player] : world.Players)
        if (const std::int64_t points = NumberIn(DocumentIn(player.Wire, "spass"), "ptsrank"))
            ranking.push_back({id, points});
    // Places limits only these people; players stay in the list however many they are.
    for (const auto& guild : world.Guilds)
        for (const PlayerId id : OwnPeopleOf(world, IdOf(guild.key())))
            if (ranking.size() < Places) ranking.push_back({id, MadeUpPoints(world, id, now)});
    // The sort is stable, so at equal points a player stays ahead of the world's people, who were
    // added later.
    std::ranges::stable_sort(ranking, std::greater(), &Entry::Points);
    return ranking;
}

// A player without points is told place 0, so that an older place goes.
void AddPositions(const World& world, const std::vector<Entry>& ranking, Document& news) {
    Document& positions = DocumentAt(news, "season_rank_pos");
    for (const auto& [id, player] : world.Players) positions[Key(id)] = {{"position", 0}};
    for (std::size_t index = 0; index < ranking.size(); ++index)
        positions[Key(ranking[index].Id)] = {{"position", index + 1}};
}

void GetRanking(const Call& call, Document& answer) { AddPlayerRanking(call.World, answer, call.Now); }
void GetPositions(const Call& call, Document& answer) {
    AddPositions(call.World, Ranking(call.World, call.Now), answer);
}

const Document& RewardOf(const World& world, std::int64_t place) {
    for (const auto& entry : ListIn(world.StaticData, "static_playerrankingrewards"))
        if (entry.at("No") == place) return entry.at("reward").as_object();
    // Places that the table does not list end here, so there is a reward for every place.
    return DocumentIn(world.Content, "RewardForTakingPart");
}

// Whoever has no points comes behind all who have some.
void SettleRanking(World& world, Player& player, Document& /*news*/, std::int64_t now) {
    std::vector<Entry> ranking = Ranking(world, now);
    // If 50 are ranked, the first player without points gets place 51 and the next one 52. Two
    // players never share a place, even with equal points.
    for (const auto& [id, other] : world.Players)
        if (std::ranges::count(ranking, id, &Entry::Id) == 0) ranking.push_back({id, 0});
    const std::int64_t place = std::ranges::find(ranking, player.Id(), &Entry::Id) - ranking.begin() + 1;
    const Document result{{"rank", place}, {"guild_id", player.Guild()}};
    Document reward = GiftOf(RewardOf(world, place));
    Add(reward, result);
    GiveSeasonGift(world, player, RankLayout, reward, now);
    // The trophy is a second gift, on top of the reward for the place.
    if (place <= TrophyPlaces) {
        GiveSeasonGift(world, player, TrophyLayout, result, now);
        NoteWin(world, player, Win::SeasonPass);
    }
}

const AtSeasonEnd atSeasonEnd{SettleRanking};
const Registered registered{{.Data = "PlayerRanking.json",
                             .Tasks = {{"logged/player/getindividualseasonranking", GetRanking}},
                             .Additions = {{"logged/battle/getleaguestats", GetPositions}}}};

}  // namespace

void AddPlayerRanking(const World& world, Document& news, std::int64_t now) {
    const std::vector<Entry> ranking = Ranking(world, now);
    boost::json::array ids;
    for (const Entry& entry : ranking) {
        ids.push_back(entry.Id);
        AddProfile(world, entry.Id, news, now);
        // Set after AddProfile, so that the profile shows the very points that the order rests on,
        // those of made-up people too.
        DocumentAt(DocumentAt(news, "pinfo"), Key(entry.Id))["spass"] = {{"pts", entry.Points},
                                                                         {"ptsrank", entry.Points}};
    }
    news["players_season_ranking"] = std::move(ids);
    AddPositions(world, ranking, news);
}

}  // namespace Server
