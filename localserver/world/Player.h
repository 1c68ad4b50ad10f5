// What the local server knows of a player, and how their energy and experience grow.
#pragma once
#include "localserver/world/Shelf.h"

#include <set>

namespace Server {

class World;

using PlayerId = std::int64_t;
using GuildId = std::int64_t;
using BattleId = std::int64_t;

constexpr PlayerId FirstPlayerId = 1001;  // lower ones are the world's own people
constexpr std::int64_t MostShields = 3;

constexpr std::string_view LastSeen = "last_seen";  // in Player::Own: when the player came or left

struct Player {
    static Player Saved(Document record);
    boost::json::value UpdateRecord(boost::json::value& record) const;  // see Kept.h

    PlayerId Id() const { return NumberIn(Wire, "id"); }
    GuildId Guild() const { return NumberIn(Wire, "guild"); }  // 0: none

    std::string Token;
    Document Wire;  // "player"
    // The player's own copy of the "Belongings", which each login sends, and whatever else a subject notes about them.
    Shelf Own;

    // These end with the server.
    Shelf Passing;
    std::string Language;  // "de", from the last login
    std::set<BattleId> Observed;
    bool IsConnected = false;
};

// What a level needs and is worth.
constexpr std::int64_t XpAt(std::int64_t level) { return 25 * level * level * (level - 1); }
constexpr std::int64_t AttackAt(std::int64_t level) { return 40 + 10 * level; }
constexpr std::int64_t CritAt(std::int64_t level) { return 8 * AttackAt(level); }
constexpr std::int64_t Raised(std::int64_t amount, std::int64_t percent) {
    return (amount * (100 + percent) + 50) / 100;
}

Player NewPlayer(const World& world, PlayerId id, std::int64_t now);  // without a guild
Document EmptyPass();                                                 // for "spass"

void RenewEnergy(const World& world, Player& player, std::int64_t now);
// Only energy that comes with time stops at the limit. When it falls below that, the wait for the next point begins.
void AddEnergy(const World& world, Player& player, std::int64_t amount, std::int64_t now);
// Keeps the level of a player who has reached it when levels needed less experience.
void KeepLevel(Player& player);
void AddXp(Player& player, std::int64_t amount, Document& answer);  // a new level adds "levelup_rewards"

Document DescribePlayer(const Player& player, std::int64_t now);  // for "player"
Document DescribeValues(const Player& player);                    // the same, only what playing changes

}  // namespace Server
