/*
 * Keeps count of what players win and tells it as rows, each with a guild "g", a season "s" and
 * the counts "v" in the order of Win. NoteWin adds to the row of the running season in the
 * player's own "history". GetHistory gives out those rows for anyone in world.Players, and for the
 * world's own people it has PastOf make up rows of the same form.
 */
#include "localserver/subjects/player/History.h"

#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <utility>

namespace Server {

namespace {

using boost::json::array;

// The past of one of the world's own people, made up from id and level: the last two seasons. They came to their guild
// in the later one. The running season may be minutes old, and is left out.
array PastOf(const World& world, const Document& profile, PlayerId id) {
    // Needs at least two guilds in the world. Members of the first came from the second, all
    // others from the first; a person without a guild is treated as a member of the first.
    const GuildId first = IdOf(world.Guilds.begin()[0].key()), second = IdOf(world.Guilds.begin()[1].key());
    const GuildId present = NumberIn(profile, "guild") != 0 ? NumberIn(profile, "guild") : first;
    const GuildId former = present == first ? second : first;
    const std::int64_t running = SeasonNumber(world);

    array rows;
    // In season 10 the rows are season 8 and season 9 in the former guild, then season 9 in the
    // present one.
    for (const auto& [season, guild] :
         {std::pair(running - 2, former), {running - 1, former}, {running - 1, present}}) {
        // Seasons count from 1, so in season 2 only the two rows of season 1 remain, and in season
        // 1 there are none.
        if (season < 1) continue;
        // No chance is involved, so asking again gives the same numbers. Person 102 at level 10
        // has luck 102 in the first row, which makes 2 + 10 + 2 = 14 battles and 14 * 6 + 4 = 88
        // lines.
        const std::int64_t luck = id + std::ssize(rows), battles = 2 + NumberIn(profile, "lvl") + luck % 5;
        // One number for each Win before Count, in that order; a new Win needs one here too.
        const array won{battles * 6 + luck % 7, battles,  int{luck % 3 == 0}, luck % 4, luck % 3,
                        int{luck % 4 == 1},     luck % 2, int{luck % 5 == 0}};
        rows.push_back(Document{{"g", guild}, {"s", season}, {"v", won}});
    }
    return rows;
}

void GetHistory(const Call& call, Document& answer) {
    const PlayerId id = NumberIn(call.Request, "id");
    const auto profile = DescribeProfile(call.World, id, call.Now);
    if (!profile) return Refuse(answer, "There is no such player.");
    const auto player = call.World.Players.find(id);
    DocumentAt(answer, "player_history")[Key(id)] =
        player != call.World.Players.end() ? player->second.Own.List("history") : PastOf(call.World, *profile, id);
}

const Registered registered{{.Tasks = {{"logged/player/gethistory", GetHistory}}}};

}  // namespace

void NoteWin(const World& world, Player& player, Win win, std::int64_t times) {
    // Without this a call with nothing to count would leave a row of zeros.
    if (times == 0) return;
    array& rows = player.Own.List("history");
    const Document row{{"g", player.Guild()}, {"s", SeasonNumber(world)}};
    // Compares guild and season alone, so a player who changes guild within a season gets a second
    // row.
    auto found = std::ranges::find_if(rows, [&](const auto& one) { return Only(one.as_object(), {"g", "s"}) == row; });
    if (found == rows.end()) {
        found = rows.insert(rows.end(), row);
        found->as_object()["v"] = array(static_cast<std::size_t>(Win::Count), 0);
    }
    // Throws if the row is shorter than Win demands. Rows get their length when they are made, so
    // a longer Win does not fit rows that were kept from before.
    auto& count = found->at("v").at(static_cast<std::size_t>(win));
    count = count.as_int64() + times;
}

}  // namespace Server
