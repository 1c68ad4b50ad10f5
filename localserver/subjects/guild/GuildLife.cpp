// What the world's own people do around a connected player: opponents strike them, the guild's master pins a message,
// and their mates reach new levels.
#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/chat/Chat.h"
#include "localserver/subjects/chat/Chatter.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

// Runs three timers for each player, which count while the player is connected and in a guild.
// When one runs out, Advance calls Strike, Pin or RaiseMate, and these change the player or the
// guild and send the news. Levels that RaiseMate gives are also written to the save, from where
// RestoreLevels puts them back when the world opens.
constexpr std::int64_t InboxLayout = 1, XpLostType = 7, ShieldLostType = 8, ProtectionType = 9;
constexpr std::int64_t MostXpLost = 15, ProtectionSeconds = 600;

// Gives the world's own people on the other side of a league battle now being fought, or nobody.
// The teams are 1 and 2, so 3 - team is the other one, and a TeamOf of 0 means that the guild has
// no part in the battle.
std::vector<PlayerId> OpponentsOf(const World& world, GuildId guild, std::int64_t now) {
    for (const auto& [id, battle] : world.State<League>().Battles)
        if (const auto team = battle.TeamOf(guild);
            team && battle.Kind == BattleKind::League && battle.Start() <= now && now < battle.End())
            return OwnPeopleOf(world, battle.GuildOf(3 - team));
    return {};
}

// A shield takes the blow. Without one the player loses experience, but never a level, and then has peace for a while.
void Strike(World& world, Player& player, std::int64_t now) {
    const auto opponents = OpponentsOf(world, player.Guild(), now);
    const bool hasShield = NumberIn(player.Wire, "sh") > 0;
    // "xp0" is the floor: with 1010 points and a floor of 1000 the loss is 10, with 1040 it is
    // MostXpLost, 15. At the floor it is 0, and a player without a shield is then left alone.
    const std::int64_t loss = std::min(MostXpLost, NumberIn(player.Wire, "xp") - NumberIn(player.Wire, "xp0"));
    // The time of peace spares shields too. With ProtectionSeconds at 600, a loss at 5000 holds
    // off strikes until 5600.
    if (opponents.empty() || now < NumberIn(player.Wire, "xpsafe") || (!hasShield && loss <= 0)) return;

    const PlayerId striker = opponents[world.Draw(opponents.size())];
    const auto note = [&](std::int64_t type, std::int64_t amount, std::int64_t time) {
        Give(world, player, {{"layout", InboxLayout}, {"sender", striker}, {"type", type}, {"cnt", amount}}, time, now);
    };
    if (hasShield) {
        --NumberAt(player.Wire, "sh");
    } else {
        NumberAt(player.Wire, "xp") -= loss;
        player.Wire["xpsafe"] = now + ProtectionSeconds;
    }
    world.Tell(player.Id(), {{"player", Only(player.Wire, {"id", "sh", "xp", "xpsafe"})}}, now);
    if (hasShield) return note(ShieldLostType, 1, now);
    // Each comes by itself, and the second counts as new only if its time is later.
    note(XpLostType, loss, now - 1);
    note(ProtectionType, 0, now);
}

void Pin(World& world, Player& player, std::int64_t now) {
    const GuildId guild = player.Guild();
    // Ids below FirstPlayerId belong to the world's own people. A player who is master pins
    // messages personally, so nothing is done for them.
    if (const PlayerId master = MasterOf(world, guild); master < FirstPlayerId)
        PinForMaster(world, guild, NextLine(world, guild, "Pinned", master), now);
}

void RaiseMate(World& world, Player& player, std::int64_t now) {
    auto mates = OwnPeopleOf(world, player.Guild());
    std::erase_if(mates, [&](PlayerId id) {
        return !IsBelowLevelCap(world, player.Guild(), NumberIn(OwnPerson(world, id), "lvl"));
    });
    if (mates.empty()) return;
    const PlayerId mate = mates[world.Draw(mates.size())];
    // Saves the level reached, not the number of steps, so RestoreLevels can simply set it.
    world.Saved["levels"][Key(mate)] = ++NumberAt(OwnPerson(world, mate), "lvl");
    TellOfPerson(world, mate, now);
}

void RestoreLevels(World& world, std::int64_t) {
    for (const auto& level : world.Saved["levels"]) OwnPerson(world, IdOf(level.key()))["lvl"] = level.value();
}

void Advance(World& world, std::int64_t now) {
    constexpr struct {
        const char* Figure;  // of World.json
        void (*Happen)(World&, Player&, std::int64_t);
    } happenings[] = {{"StruckSeconds", Strike}, {"PinAfterSeconds", Pin}, {"MateLevelSeconds", RaiseMate}};

    for (auto& [id, player] : world.Players)
        for (const auto& [figure, happen] : happenings) {
            std::int64_t& last = player.Passing.Number(figure);
            // A timer at 0 has not started yet. While the player is away or without a guild it is
            // set anew on each pass, so a full interval has to go by after they return or join.
            if (last == 0 || !player.IsConnected || player.Guild() == 0) {
                last = now;
            } else if (now >= last + world.Settings.Figures.at(figure)) {
                // Starts again from `now`, so a long gap between passes brings one happening and
                // not several. It does so even if the happening finds nothing to do.
                last = now;
                happen(world, player, now);
            }
        }
}

const Registered registered{{.Open = RestoreLevels, .Advance = Advance}};

}  // namespace

}  // namespace Server
