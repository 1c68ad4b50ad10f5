#include "localserver/world/Player.h"

#include "localserver/world/Kept.h"
#include "localserver/world/World.h"

#include <algorithm>
#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::int64_t FirstGems = 50;
constexpr std::int64_t GemsPerLevel = 5;
constexpr std::string_view TokenKey = "token", WireKey = "player";  // in a player's record, beside Player::Own
constexpr std::int64_t LevelEnergy = 8;  // times the new level, since each level takes longer than the last

// Not drawn by the world's seed, so that the token of another world never fits somebody here.
std::string NewToken() {
    std::random_device random;
    return fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
}

std::int64_t EnergyLimit(const World& world) { return world.Setup("max_en"); }

}  // namespace

Player Player::Saved(Document record) {
    Player player;
    player.Token = TextIn(record, TokenKey);
    player.Wire = DocumentIn(record, WireKey);
    for (const std::string_view key : {TokenKey, WireKey}) record.stable_erase(key);
    player.Own = Shelf(record);
    return player;
}

boost::json::value Player::UpdateRecord(boost::json::value& record) const {
    boost::json::value changes = Own.UpdateRecord(record);
    Document& members = record.get_object();
    NoteChange(changes, TokenKey, Server::UpdateRecord(members[TokenKey], boost::json::value(Token)));
    NoteChange(changes, WireKey, Server::UpdateRecord(members[WireKey], Wire));
    return changes;
}

Player NewPlayer(const World& world, PlayerId id, std::int64_t now) {
    Player player;
    player.Token = NewToken();
    player.Own = Shelf(DocumentIn(world.Content, "Belongings"));
    player.Wire = {{"id", id},
                   {"guild", 0},
                   {"kicked_from_guild", 0},
                   {"name", fmt::format("Player{}", id)},
                   {"av", 0},
                   {"cc", "GB"},
                   {"lvl", 1},
                   {"en", EnergyLimit(world)},
                   {"en_ts", now},
                   {"sh", 1},
                   {"gems", FirstGems},
                   {"xp", XpAt(1)},
                   {"xp0", XpAt(1)},
                   {"xp1", XpAt(2)},
                   {"platform", 0},
                   {"spass", EmptyPass()}};
    return player;
}

Document EmptyPass() { return {{"pts", 0}, {"ptsrank", 0}, {"tkn_n", 0}, {"tkn_p", 0}, {"ex", 0}}; }

void RenewEnergy(const World& world, Player& player, std::int64_t now) {
    const bool hasPass = now < NumberIn(DocumentAt(player.Wire, "spass"), "ex");
    const std::int64_t seconds = hasPass ? world.Settings.EnergyPassSeconds : world.Settings.EnergySeconds;
    std::int64_t& last = NumberAt(player.Wire, "en_ts");
    last = std::min(last, now);  // the clock may have been ahead
    const std::int64_t points = std::min((now - last) / seconds, EnergyLimit(world) - NumberIn(player.Wire, "en"));
    if (points <= 0) return;
    last += points * seconds;
    NumberAt(player.Wire, "en") += points;
}

void AddEnergy(const World& world, Player& player, std::int64_t amount, std::int64_t now) {
    const std::int64_t before = NumberIn(player.Wire, "en"), limit = EnergyLimit(world);
    player.Wire["en"] = before + amount;
    if (before >= limit && before + amount < limit) player.Wire["en_ts"] = now;
}

void KeepLevel(Player& player) {
    const std::int64_t level = NumberIn(player.Wire, "lvl");
    std::int64_t& xp = NumberAt(player.Wire, "xp");
    xp = std::max(xp, XpAt(level));
    Add(player.Wire, {{"xp0", XpAt(level)}, {"xp1", XpAt(level + 1)}});
}

void AddXp(Player& player, std::int64_t amount, Document& answer) {
    const std::int64_t xp = NumberAt(player.Wire, "xp") += amount;
    const std::int64_t before = NumberIn(player.Wire, "lvl");
    std::int64_t level = before, energy = 0;
    while (xp >= XpAt(level + 1)) energy += LevelEnergy * ++level;
    if (level == before) return;

    const std::int64_t gems = (level - before) * GemsPerLevel;
    Add(player.Wire, {{"lvl", level}, {"xp0", XpAt(level)}, {"xp1", XpAt(level + 1)}});
    NumberAt(player.Wire, "en") += energy;
    NumberAt(player.Wire, "gems") += gems;
    answer["levelup_rewards"] = {{"en", energy},
                                 {"gems", gems},
                                 {"attack", {AttackAt(before), AttackAt(level)}},
                                 {"crit", {CritAt(before), CritAt(level)}}};
}

Document DescribePlayer(const Player& player, std::int64_t now) {
    Document described = player.Wire;
    // Each day that the control "nextday" skips adds a second, since the client knows a new day by a later reset.
    described["nj_ts"] = (now / Day + 1) * Day + player.Own.Number("skipped_days");
    return described;
}

Document DescribeValues(const Player& player) {
    return Only(player.Wire, {"id", "en", "en_ts", "sh", "gems", "lvl", "xp", "xp0", "xp1"});
}

}  // namespace Server
