/*
 * Builds a new player, brings a player's energy and gifts up to a given time, and turns that state
 * into documents for the client. Nothing here reads a clock: the caller passes `now`, and the
 * times kept in the player say how far the work has been done. Renewing twice with the same `now`
 * therefore changes nothing more.
 */
#include "localserver/Player.h"

#include <algorithm>
#include <boost/json.hpp>
#include <fmt/format.h>
#include <random>

namespace Server {

namespace {

constexpr std::int64_t FirstGems = 50, FirstEnergy = 50;
constexpr std::int64_t FullEnergy = 100;  // time fills up to here; gifts go beyond
constexpr std::int64_t GiftEnergy = 5, GiftLifeSeconds = 3600;
constexpr PlayerId GiftSender = 1;
constexpr int EnergyGiftType = 2, InboxLayout = 1;

// By chance, so that the token of an earlier run never fits somebody else.
std::string NewToken() {
    std::random_device random;
    return fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
}

}  // namespace

Player NewPlayer(PlayerId id, std::int64_t now) {
    return {.Id = id,
            .Token = NewToken(),
            .Name = fmt::format("Player{}", id),
            .Gems = FirstGems,
            .Energy = FirstEnergy,
            .EnergyTime = now,
            .Inbox = {},
            .GiftTime = now};
}

// Pays out whole points and moves EnergyTime on by just the time they took, so the rest counts
// towards the next point. With 60 seconds for a point, 150 seconds give 2 points and leave 30
// seconds. Energy above FullEnergy makes the second number negative, and nothing changes.
void RenewEnergy(Player& player, const WorldSettings& settings, std::int64_t now) {
    const std::int64_t points =
        std::min((now - player.EnergyTime) / settings.EnergySeconds, FullEnergy - player.Energy);
    if (points <= 0) return;
    player.Energy += points;
    player.EnergyTime += points * settings.EnergySeconds;
}

Gifts RenewGifts(Player& player, const WorldSettings& settings, std::int64_t now) {
    std::erase_if(player.Inbox, [&](const auto& entry) { return entry.second.ExpiryTime <= now; });

    // After a leap of the clock, those that would have expired by now are never made.
    const std::int64_t missed = (now - GiftLifeSeconds - player.GiftTime) / settings.GiftSeconds;
    // With a gift each 600 seconds, GiftTime 0 and `now` 10000, missed is 6400 / 600 = 10 and
    // GiftTime becomes 6000. The loop then makes the six gifts of 6600 to 9600. The one of 6000
    // would have expired at 9600.
    if (missed > 0) player.GiftTime += missed * settings.GiftSeconds;

    Gifts added;
    while (player.GiftTime + settings.GiftSeconds <= now) {
        player.GiftTime += settings.GiftSeconds;
        // The id goes up with each gift and does not go back when gifts expire, so it names one
        // gift of this player for good.
        added[++player.LastGiftId] = {player.GiftTime, player.GiftTime + GiftLifeSeconds, GiftSender, GiftEnergy};
    }
    player.Inbox.insert(added.begin(), added.end());
    return added;
}

Document DescribePlayer(const Player& player) {
    return {{"id", player.Id},     {"name", player.Name},        {"kicked_from_guild", 0},
            {"en", player.Energy}, {"en_ts", player.EnergyTime}, {"gems", player.Gems}};
}

Document DescribeEnergy(const Player& player) {
    return {{"id", player.Id}, {"en", player.Energy}, {"en_ts", player.EnergyTime}};
}

Document DescribeGifts(const Gifts& gifts) {
    Document described;
    for (const auto& [id, gift] : gifts)
        described[std::to_string(id)] = {{"ts", gift.Time},        {"expts", gift.ExpiryTime}, {"sender", gift.Sender},
                                         {"type", EnergyGiftType}, {"cnt", gift.Energy},       {"layout", InboxLayout}};
    return described;
}

}  // namespace Server
