// What the local server knows of a player, and how his energy and experience grow.
#pragma once
#include "localserver/wire/Documents.h"

#include <boost/json.hpp>
#include <set>

namespace Server {

class World;

using PlayerId = std::int64_t;
using GuildId = std::int64_t;
using BattleId = std::int64_t;

constexpr PlayerId FirstPlayerId = 1001;  // lower ones are the world's own people
constexpr std::int64_t MostShields = 3;

struct Player {
    PlayerId Id() const { return NumberIn(Wire, "id"); }
    GuildId Guild() const { return NumberIn(Wire, "guild"); }  // 0: none

    std::string Token;
    Document Wire;              // "player"
    Document Gifts;             // "gifts"
    std::int64_t GiftTime = 0;  // of the last one from a guild mate
    std::int64_t LastGiftId = 0;

    // These are not saved.
    boost::json::array GiftChoice;  // "giftselect", until he has chosen
    std::set<BattleId> Observed;
    std::int64_t PromotionEnd = 0;
};

// What a level is worth.
constexpr std::int64_t XpAt(std::int64_t level) { return 50 * level * (level - 1); }
constexpr std::int64_t AttackAt(std::int64_t level) { return 40 + 10 * level; }
constexpr std::int64_t CritAt(std::int64_t level) { return 4 * AttackAt(level); }

Player NewPlayer(const World& world, PlayerId id, std::int64_t now);  // without a guild

void RenewEnergy(const World& world, Player& player, std::int64_t now);
// Only time stops at the limit. When it falls below the limit, the wait for the next point begins.
void AddEnergy(const World& world, Player& player, std::int64_t amount, std::int64_t now);
void AddXp(Player& player, std::int64_t amount, Document& answer);  // a new level adds "levelup_rewards"

Document DescribePlayer(const Player& player, std::int64_t now);  // for "player"
Document DescribeValues(const Player& player);                    // the same, only what playing changes

}  // namespace Server
