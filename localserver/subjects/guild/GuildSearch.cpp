// What players learn about guilds before they choose one.
#include "localserver/subjects/guild/Guilds.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/wire/Texts.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

// Answers two questions about guilds from the current state of the world: which ones fit a query,
// and what a guild and its best members have achieved. Search filters and orders the guilds and
// then outlines each. GetHistory works out its figures from ids, levels and the season number and
// stores nothing, so the same state gives the same answer again.
constexpr std::size_t TopPlayerCount = 3;
constexpr std::int64_t CupTrophy = 4;  // in "static_trophies"

void Search(const Call& call, Document& answer) {
    const World& world = call.World;
    const std::string query = LowerCase(TextIn(call.Request, "query"));
    // Whoever needs a guild is offered none that they must stay out of, but they can find it by its name.
    const auto isOffered = [&](GuildId guild) {
        return !query.empty() || call.Sender->Guild() != 0 || !IsBarredFrom(*call.Sender, guild, call.Now);
    };
    // An empty query is found in every name, so it lists all guilds that are offered and have
    // members.
    std::vector<GuildId> found;
    for (const auto& [key, guild] : world.Guilds)
        if (LowerCase(TextIn(guild.as_object(), "n")).find(query) != std::string::npos && isOffered(IdOf(key)) &&
            !MembersOf(world, IdOf(key)).empty())
            found.push_back(IdOf(key));
    // Pairs compare by room first and by league second: open league guilds lead, then other open
    // ones, then full league guilds, then the rest. Equals keep the order of world.Guilds.
    std::ranges::stable_sort(found, std::greater(),
                             [&](GuildId guild) { return std::pair(HasRoom(world, guild), IsInLeague(world, guild)); });

    answer["guild_search_ids"] = array(found.begin(), found.end());
    for (const GuildId guild : found) AddGuildOutline(world, guild, TextIn(call.Request, "country"), answer, call.Now);
}

// Made up from the guild's id. A guild that a player has founded has won nothing yet, like every fifth of the others.
array TrophiesOf(const World& world, GuildId guild) {
    // Takes the last entry of "MoreGuilds" as the highest id that was not founded by a player, so
    // that list must not be empty and must end with its highest id.
    const bool isFounded = guild > IdOf(std::prev(DocumentIn(world.Content, "MoreGuilds").end())->key());
    const std::int64_t luck = guild / 10, division = NumberIn(DocumentIn(world.Guilds, Key(guild)), "div");
    array trophies;
    const std::int64_t last = SeasonNumber(world) - 1;
    if (isFounded || luck % 5 == 0 || last == 0) return trophies;
    // Covers up to three past seasons. Guild 120 has luck 12; in season 6 the last one is 5, so
    // seasons 3 to 5 are looked at. 12 + 3 divides by 5, so season 3 is left out and 4 and 5 each
    // give a trophy.
    for (std::int64_t season = std::max<std::int64_t>(last - 2, 1); season <= last; ++season)
        if ((luck + season) % 5 != 0) trophies.push_back(Document{{"sid", 0}, {"s", season}, {"d", division}});
    // One more for the last season: an odd luck gives the cup, an even one, such as 12, the trophy
    // of the guild's division.
    trophies.push_back(Document{{"sid", luck % 2 ? CupTrophy : division}, {"s", last}, {"d", division}});
    return trophies;
}

void GetHistory(const Call& call, Document& answer) {
    const GuildId guild = NumberIn(call.Request, "id");
    if (!call.World.Guilds.contains(Key(guild))) return Refuse(answer, NoSuchGuild);
    const auto levelOf = [&](PlayerId id) { return NumberIn(DescribeMember(call.World, id, call.Now), "lvl"); };
    std::vector<PlayerId> best = MembersOf(call.World, guild);
    std::ranges::stable_sort(best, std::greater(), levelOf);
    // Taking the smaller number keeps a guild with fewer than three members from being filled up
    // with ids of 0.
    best.resize(std::min(best.size(), TopPlayerCount));

    array top;
    for (const PlayerId id : best) {
        // Level 1 has gained nothing and so shows no kills. A member with id 101 at level 9 has
        // gained 8: 8 * (30 + 3) = 264 kills, 4 for "mvps" and 3 seasons, or fewer if the world
        // has not seen 3 yet.
        const std::int64_t gained = levelOf(id) - 1;
        top.push_back(Document{{"pl", id},
                               {"killed", gained * (30 + id % 7)},
                               {"mvps", gained / 2},
                               {"seasons", std::min(1 + gained / 4, SeasonNumber(call.World))}});
        AddProfile(call.World, id, answer, call.Now);
    }
    DocumentAt(answer, "guild_history")[Key(guild)] = {{"trophies", TrophiesOf(call.World, guild)}, {"top3", top}};
}

const Registered registered{{.Tasks = {{"logged/guild/search", Search}, {"logged/guild/gethistory", GetHistory}}}};

}  // namespace

}  // namespace Server
