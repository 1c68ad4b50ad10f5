// What the world's own people write. They take turns and draw no lots, so their talk changes nobody's luck.
#include "localserver/subjects/chat/Chat.h"

#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::int64_t EarlierMessages = 50, EarlierGapSeconds = 150;

// One round of a guild's talk.
enum class Turn { Words, Opponent, Mention, Share, ToAll };
constexpr Turn Turns[] = {Turn::Words, Turn::Opponent, Turn::Mention,  Turn::Words, Turn::Share,   Turn::Opponent,
                          Turn::Words, Turn::Words,    Turn::Opponent, Turn::ToAll, Turn::Opponent};

struct Chatter {
    std::map<GuildId, std::size_t> TurnsTaken;
    std::map<std::string_view, std::size_t> LinesUsed;  // by list
    std::int64_t Time = 0;
};

std::string NextLine(World& world, std::string_view list) {
    const boost::json::array& lines = ListIn(DocumentIn(world.Content, "Chatter"), list);
    return std::string(lines.at(world.State<Chatter>().LinesUsed[list]++ % lines.size()).as_string());
}

// In a guild of players only, nobody does.
void Speak(World& world, const std::vector<PlayerId>& people, std::size_t turn, const ChatRoom& room, ChatKind kind,
           std::string text, std::int64_t now) {
    if (!people.empty()) Say(world, room, people[turn * 3 % 7 % people.size()], kind, std::move(text), now);
}

const Battle* RunningBattleOf(const World& world, GuildId guild, std::size_t turn, std::int64_t now) {
    std::vector<const Battle*> running;
    for (const auto& [id, battle] : world.State<League>().Battles)
        if (battle.Kind == BattleKind::League && battle.TeamOf(guild) && battle.Start() <= now && now < battle.End())
            running.push_back(&battle);
    return running.empty() ? nullptr : running[turn % running.size()];
}

void TakeTurn(World& world, const Player& listener, std::int64_t now) {
    const GuildId guild = listener.Guild();
    const std::size_t turn = world.State<Chatter>().TurnsTaken[guild]++;
    const ChatRoom own = ChatRoom::Of(guild);
    const Battle* battle = RunningBattleOf(world, guild, turn, now);
    const GuildId opponent = battle ? battle->GuildOf(3 - battle->TeamOf(guild)) : 0;
    const auto amongMates = [&](ChatKind kind, std::string text) {
        Speak(world, PresentPeopleOf(world, guild), turn, own, kind, std::move(text), now);
    };

    switch (Turns[turn % std::size(Turns)]) {
        case Turn::Words: return amongMates(ChatKind::Normal, NextLine(world, "Mates"));
        case Turn::Mention:
            return amongMates(ChatKind::Normal,
                              fmt::format("@{} {}", TextIn(listener.Wire, "name"), NextLine(world, "Mentions")));
        case Turn::Share:
            if (!battle) return;
            return amongMates(ChatKind::Line, fmt::format("{},{},,{}", battle->Id, battle->FinishedLines(), opponent));
        case Turn::Opponent:
            if (opponent == 0) return;
            return Speak(world, PresentPeopleOf(world, opponent), turn, ChatRoom::OfBattle(guild, opponent),
                         ChatKind::Normal, NextLine(world, "Opponents"), now);
        case Turn::ToAll:
            if (const PlayerId master = MasterOf(world, guild); master < FirstPlayerId)
                Say(world, own, master, ChatKind::MasterToAll, NextLine(world, "ToAll"), now);
    }
}

// Those that no player leads have been talking for a while.
void Open(World& world, std::int64_t now) {
    world.State<Chatter>().Time = now;
    const boost::json::array& lines = ListIn(DocumentIn(world.Content, "Chatter"), "Mates");
    for (std::int64_t turn = 0; turn < EarlierMessages; ++turn)
        for (const auto& entry : world.Guilds) {
            const GuildId guild = IdOf(entry.key());
            if (MasterOf(world, guild) >= FirstPlayerId) continue;
            Speak(world, OwnPeopleOf(world, guild), turn, ChatRoom::Of(guild), ChatKind::Normal,
                  std::string(lines.at((turn + guild) % lines.size()).as_string()),
                  now - (EarlierMessages - turn) * EarlierGapSeconds);
        }
}

// Only where a player listens, and once however far the clock has leapt.
void Advance(World& world, std::int64_t now) {
    std::int64_t& time = world.State<Chatter>().Time;
    if (now - time < world.Settings.Figures.at("ChatSeconds")) return;
    time = now;
    std::set<GuildId> served{0};
    for (const auto& [id, player] : world.Players)
        if (player.IsConnected && served.insert(player.Guild()).second) TakeTurn(world, player, now);
}

const Registered registered{{.Stage = Stage::Last, .Open = Open, .Advance = Advance}};

}  // namespace

}  // namespace Server
