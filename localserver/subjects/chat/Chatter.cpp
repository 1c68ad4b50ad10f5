// The world's own people take turns to talk. Nothing here is drawn by chance, so their talk changes nobody's luck.
#include "localserver/subjects/chat/Chatter.h"

#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/chat/Chat.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>

namespace Server {

namespace {

// Fifty messages, 150 seconds apart, reach back 7500 seconds, a little over two hours.
constexpr std::int64_t EarlierMessages = 50, EarlierGapSeconds = 150;

// One round of a guild's talk.
enum class Turn { Words, Opponent, Mention, Share, ToAll };
// The round has eleven turns, an odd number, so a place that falls on an even turn in one round
// falls on an odd one in the next. TopicOf relies on this: the opening Words is turn 0 and about
// the mates, then turn 11 and about the battle.
constexpr Turn Turns[] = {Turn::Words, Turn::Opponent, Turn::Mention,  Turn::Words, Turn::Share,   Turn::Opponent,
                          Turn::Words, Turn::Words,    Turn::Opponent, Turn::ToAll, Turn::Opponent};

struct Chatter {
    std::map<GuildId, std::size_t> TurnsTaken;
    // The key holds a view, not a copy, of the list's name. Whoever calls NextLine must pass a
    // name that lives as long as this map, such as a literal.
    std::map<std::pair<GuildId, std::string_view>, std::size_t> LinesUsed;  // by guild and list
    // As it was at the last turn. What has changed since is worth a word.
    std::int64_t Time = 0;
    std::map<GuildId, Standing> Standings;
    // Refreshed for connected players only; for the others the last known score stays.
    std::map<PlayerId, std::int64_t> Scores;
};

// 0 for a guild of players only.
PlayerId SpeakerOf(const std::vector<PlayerId>& people, std::size_t turn) {
    // Over seven turns this gives the positions 0, 3, 6, 2, 5, 1, 4, so neighbours in the list do
    // not speak one after the other. With five people they become 0, 3, 1, 2, 0, 1, 4. In a longer
    // list, those after the seventh are not chosen.
    return people.empty() ? 0 : people[turn * 3 % 7 % people.size()];
}

// Stands before a line that is meant for this player.
std::string CallOut(const Player& player) { return fmt::format("@{} ", TextIn(player.Wire, "name")); }

// Picks one of the guild's league battles that are under way, or null if there is none. The turn
// selects among several: with two running, turn 4 takes the first and turn 5 the second.
const Battle* RunningBattleOf(const World& world, GuildId guild, std::size_t turn, std::int64_t now) {
    std::vector<const Battle*> running;
    for (const auto& [id, battle] : world.State<League>().Battles)
        if (battle.Kind == BattleKind::League && battle.TeamOf(guild) && battle.Start() <= now && now < battle.End())
            running.push_back(&battle);
    return running.empty() ? nullptr : running[turn % running.size()];
}

std::int64_t ScoreOf(const World& world, const Player& player) {
    std::int64_t score = 0;
    for (const auto& [id, battle] : world.State<League>().Battles)
        for (const auto& line : DocumentIn(battle.Wire, "fighters"))
            for (const auto& fighter : line.value().as_array())
                if (NumberIn(fighter.as_object(), "id") == player.Id()) score += NumberIn(fighter.as_object(), "sc");
    return score;
}

// Compares with the score kept by the last Notice. A player who has not been noted yet has no
// earlier score and counts as not having scored.
bool HasJustScored(const World& world, const Player& player) {
    const auto& scores = world.State<Chatter>().Scores;
    const auto before = scores.find(player.Id());
    return before != scores.end() && ScoreOf(world, player) > before->second;
}

// The list that fits what has just happened, or none.
std::string_view NewsOf(const World& world, GuildId guild) {
    const auto& standings = world.State<League>().Standings;
    const auto& known = world.State<Chatter>().Standings;
    const auto present = standings.find(guild), before = known.find(guild);
    if (present == standings.end() || before == known.end()) return "";
    // The order matters. A rise in wins is reported before a rise in battles done, so the second
    // test is left with battles that ended without a win: 4 wins before and after, but 9 battles
    // and then 10, give "BattleNotWon".
    if (present->second.BattlesWon > before->second.BattlesWon) return "BattleWon";
    if (present->second.BattlesDone > before->second.BattlesDone) return "BattleNotWon";
    return present->second.LinesWon > before->second.LinesWon ? "LineWon" : "";
}

// Every other turn is about the battle, unless it is level.
std::string_view TopicOf(const Battle* battle, GuildId guild, std::size_t turn) {
    if (!battle || battle->Winner() == 0 || turn % 2 == 0) return "Mates";
    return battle->Winner() == battle->TeamOf(guild) ? "Ahead" : "Behind";
}

std::string_view CallTo(const World& world, Player& listener) {
    // The exchange stores the present guild while it compares the earlier one, so asking already
    // uses up the welcome. The next call for the same guild goes on to praise or a plain mention.
    if (std::exchange(listener.Own.Number("welcomed_by_guild"), listener.Guild()) != listener.Guild()) return "Welcome";
    return HasJustScored(world, listener) ? "Praise" : "Mentions";
}

// Lets one guild say one thing, in its own room or to its opponent. `listener` is the player whom
// a mention addresses. News comes first and returns before the count goes up, so the planned turn
// is postponed, not lost.
void TakeTurn(World& world, Player& listener, std::int64_t now) {
    const GuildId guild = listener.Guild();
    std::size_t& turnsTaken = world.State<Chatter>().TurnsTaken[guild];
    const std::size_t turn = turnsTaken;
    const ChatRoom own = ChatRoom::Of(guild);
    const Battle* battle = RunningBattleOf(world, guild, turn, now);
    // The teams are 1 and 2, so 3 minus one's own team is the other.
    const GuildId opponent = battle ? battle->GuildOf(3 - battle->TeamOf(guild)) : 0;
    const PlayerId mate = SpeakerOf(PresentPeopleOf(world, guild), turn);
    const auto amongMates = [&](ChatKind kind, std::string text) {
        if (mate != 0) Say(world, own, mate, kind, std::move(text), now);
    };

    if (const std::string_view news = NewsOf(world, guild); !news.empty())
        return amongMates(ChatKind::Normal, NextLine(world, guild, news, mate));
    ++turnsTaken;
    switch (Turns[turn % std::size(Turns)]) {
        case Turn::Words:
            return amongMates(ChatKind::Normal, NextLine(world, guild, TopicOf(battle, guild, turn), mate));
        case Turn::Mention:
            return amongMates(ChatKind::Normal,
                              CallOut(listener) + NextLine(world, guild, CallTo(world, listener), mate));
        case Turn::Share:
            // Without a battle the turn passes in silence, though it has been counted.
            if (!battle) return;
            // The same four fields as a line shared by a player, with the name left empty:
            // "12,4,,9".
            return amongMates(ChatKind::Line, fmt::format("{},{},,{}", battle->Id, battle->FinishedLines(), opponent));
        case Turn::Opponent:
            // The rival comes from the other guild and speaks in the room both share. The line is
            // still counted on this guild's list.
            if (const PlayerId rival = opponent ? SpeakerOf(PresentPeopleOf(world, opponent), turn) : 0; rival != 0)
                Say(world, ChatRoom::OfBattle(guild, opponent), rival, ChatKind::Normal,
                    NextLine(world, guild, "Opponents", rival), now);
            return;
        case Turn::ToAll:
            // A player who leads the guild is not spoken for; the turn then passes without a
            // message.
            if (const PlayerId master = MasterOf(world, guild); master < FirstPlayerId)
                Say(world, own, master, ChatKind::MasterToAll, NextLine(world, guild, "ToAll", master), now);
    }
}

void Notice(World& world) {
    Chatter& chatter = world.State<Chatter>();
    // Replaces what NewsOf and HasJustScored compare with. It has to run after the turns, or there
    // would be no difference left for them to find.
    chatter.Standings = world.State<League>().Standings;
    for (const auto& [id, player] : world.Players)
        if (player.IsConnected) chatter.Scores[id] = ScoreOf(world, player);
}

// In the guilds that no player leads people have been talking for a while, and not about the same as an hour ago.
void Open(World& world, std::int64_t now) {
    Chatter& chatter = world.State<Chatter>();
    chatter.Time = now;
    for (const auto& entry : world.Guilds) {
        const GuildId guild = IdOf(entry.key());
        // Moves the start by seven lines an hour and by one for each guild number. At 7200 seconds
        // guild 3 starts at 2 * 7 + 3 = 17, and NextLine wraps this to the length of the list.
        chatter.LinesUsed[{guild, "Mates"}] = static_cast<std::size_t>(now / 3600 * 7 + guild);
        if (MasterOf(world, guild) >= FirstPlayerId || !IsSilent(world, ChatRoom::Of(guild))) continue;
        const std::vector<PlayerId> people = OwnPeopleOf(world, guild);
        for (std::int64_t turn = 0; turn < EarlierMessages && !people.empty(); ++turn) {
            const PlayerId speaker = SpeakerOf(people, turn);
            // Goes from the oldest, 7500 seconds ago, to the newest, 150 seconds ago. The other
            // way round, Post would raise each id above the one before and the times would be
            // lost.
            Say(world, ChatRoom::Of(guild), speaker, ChatKind::Normal, NextLine(world, guild, "Mates", speaker),
                now - (EarlierMessages - turn) * EarlierGapSeconds);
        }
    }
    Notice(world);
}

// People talk only where a player listens, and only once, however far the clock has leapt.
void Advance(World& world, std::int64_t now) {
    std::int64_t& time = world.State<Chatter>().Time;
    if (now - time < world.Settings.Figures.at("ChatSeconds")) return;
    time = now;
    // Guild 0 counts as served from the start, which keeps players without a guild out.
    std::set<GuildId> served{0};
    // The connection is tested first, so an absent player does not use up the guild's turn. The
    // first connected player of a guild becomes its listener.
    for (auto& [id, player] : world.Players)
        if (player.IsConnected && served.insert(player.Guild()).second) TakeTurn(world, player, now);
    Notice(world);
}

const Registered registered{{.Stage = Stage::Last, .Open = Open, .Advance = Advance}};

}  // namespace

std::string NextLine(World& world, GuildId guild, std::string_view list, PlayerId writer) {
    const boost::json::array& lines = ListIn(DocumentIn(world.Content, "Chatter"), list);
    // The count is taken before it goes up, so a fresh list begins with its first line. The
    // remainder below starts the list over after the last one, and therefore the list must not be
    // empty.
    const std::size_t used = world.State<Chatter>().LinesUsed[{guild, list}]++;
    return std::string(WordsOf(world, writer, lines.at(used % lines.size()).as_object()));
}

// Finds the line by its ending, in whichever language it was written. What stands before it must
// be nothing or the call to a known player: of "@Ann Well done" the "@Ann " is kept and the rest
// translated. With any other beginning the search goes on.
std::string TranslateLine(const World& world, std::string_view text, std::string_view language) {
    const auto isCallOut = [&](std::string_view start) {
        return std::ranges::any_of(world.Players, [&](const auto& entry) { return CallOut(entry.second) == start; });
    };
    for (const auto& list : DocumentIn(world.Content, "Chatter"))
        for (const auto& entry : list.value().as_array()) {
            const Document& line = entry.as_object();
            for (const auto& words : line) {
                if (!text.ends_with(words.value().as_string())) continue;
                const std::string_view start = text.substr(0, text.size() - words.value().as_string().size());
                if (start.empty() || isCallOut(start))
                    return fmt::format("{}{}", start, TextIn(line, line.contains(language) ? language : "en"));
            }
        }
    return std::string(text);
}

}  // namespace Server
