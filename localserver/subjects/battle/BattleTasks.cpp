/*
 * Answers the client's questions about battles: the whole log, one battle, one line of it, or just
 * what has changed since the client last looked. Requests that name a battle go through
 * AskedBattle, which finds it and checks the line, or writes the reason into the answer and gives
 * null. The battles themselves are in the League state. Asking for a battle can also make the
 * player an observer, who then hears of it through TellWatchers.
 */
#include "localserver/subjects/battle/BattleTasks.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <sstream>

namespace Server {

namespace {

void AddBattles(const Call& call, Document& answer) {
    answer["battle_log"] = DescribeBattles(call.World, call.Sender->Guild(), call.Now);
}

void GetBattles(const Call& call, Document& answer) {
    answer["guilds"] = DescribeGuilds(call.World, call.Now);
    AddBattles(call, answer);
}

// Starts from all battles described for the player's guild and corrects that by what the client
// says it has, as pairs of battle id and "msgidx". For "101,7,102,3", battle 101 is left out if
// its index is still 7, and 102 is sent whole if its index is no longer 3. Battles the client did
// not name stay in.
void AddChangedBattles(const Call& call, Document& answer) {
    const auto& all = call.World.State<League>().Battles;
    Document battles = DescribeBattles(call.World, call.Sender->Guild(), call.Now);
    std::istringstream known{std::string(TextIn(call.Request, "battle_msg_ids"))};
    for (std::string id, index; std::getline(known, id, ',') && std::getline(known, index, ',');) {
        const auto battle = all.find(IdOf(id));
        if (battle == all.end() && IdOf(id) > 0)  // others are the client's own, for its trainings
            battles[Key(IdOf(id))] = Document{{"del", 1}};
        if (battle == all.end()) continue;
        // Any change raises "msgidx" through MarkChanged, so equal numbers mean that the client is
        // up to date. A change that is not marked would be missed here.
        if (ParseNumber(index) == NumberIn(battle->second.Wire, "msgidx"))
            battles.stable_erase(Key(battle->first));
        else
            battles[Key(battle->first)] = battle->second.Wire;
    }
    if (!battles.empty()) answer["battle_log"] = std::move(battles);
}

void GetBattle(const Call& call, Document& answer) {
    const Battle* battle = AskedBattle(call, answer);
    if (!battle) return;
    answer["battle_log"] = DescribeWhole(*battle);
    // The battle's Id goes into the player's own set, where TellWatchers looks for it, so somebody
    // of another guild can follow the battle too.
    if (NumberIn(call.Request, "add_observer")) call.Sender->Observed.insert(battle->Id);
}

void StopObserving(const Call& call, Document&) { call.Sender->Observed.erase(NumberIn(call.Request, "battle_id")); }

void GetLine(const Call& call, Document& answer) {
    const std::int64_t line = NumberIn(call.Request, "line_no");
    // The line goes along to be checked, because Fighters throws on a line that does not exist.
    if (Battle* battle = AskedBattle(call, answer, line))
        answer["battle_log"] = DescribeLine(*battle, line, battle->Fighters(line));
}

// The emoji is passed on and not kept. Whoever only watches the battle has no hero to show it.
void SendEmoji(const Call& call, Document& answer) {
    const std::int64_t line = NumberIn(call.Request, "line_no");
    Battle* battle = AskedBattle(call, answer, line);
    if (!battle || !battle->TeamOf(call.Sender->Guild())) return;
    // This is a copy, so "em" does not get into the battle's own state. FighterOf itself can
    // change the battle, though: a player who is not on the line yet joins it as a helper.
    Document fighter = FighterOf(*battle, line, *call.Sender);
    fighter["em"] = NumberIn(call.Request, "skin_id");
    answer["battle_log"] = DescribeLine(*battle, line, boost::json::array(1, fighter));
    // The sender is left out, as the same news reaches them in the answer.
    TellWatchers(call.World, *battle, Only(answer, {"battle_log"}), call.Now, call.Sender->Id());
}

// On login the battles are added to the answer in full, on a restore just the difference.
const Registered registered{{.Stage = Stage::Battles,
                             .Tasks = {{"logged/battle/getbattlesinfo", GetBattles},
                                       {"logged/battle/getbattle", GetBattle},
                                       {"logged/battle/delobserver", StopObserving},
                                       {"logged/battle/getline", GetLine},
                                       {"logged/battle/setemoji", SendEmoji}},
                             .Additions = {{LoginTask, AddBattles}, {RestoreTask, AddChangedBattles}}}};

}  // namespace

// A battle that is gone is no error: the answer marks it as deleted, so that the client forgets
// it. A wrong line is one; with ten lines, 0 to 9 are accepted. The pointer leads into the
// League's map and is good as long as the battle stays there.
Battle* AskedBattle(const Call& call, Document& answer, std::int64_t line) {
    const std::int64_t id = NumberIn(call.Request, "battle_id");
    const auto battle = call.World.State<League>().Battles.find(id);
    if (battle == call.World.State<League>().Battles.end())
        answer["battle_log"] = Document{{Key(id), Document{{"del", 1}}}};
    else if (line < 0 || line >= battle->second.Lines())
        answer["error"] = "unknown line";
    else
        return &battle->second;
    return nullptr;
}

}  // namespace Server
