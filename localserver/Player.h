// What the local server knows of a player, what time does to it, and how the client is told.
#pragma once
#include "localserver/Documents.h"
#include "localserver/WorldSettings.h"

#include <map>
#include <string>

namespace Server {

using PlayerId = std::int64_t;

struct Gift {
    std::int64_t Time = 0;
    std::int64_t ExpiryTime = 0;
    PlayerId Sender = 0;
    std::int64_t Energy = 0;
};
using Gifts = std::map<std::int64_t, Gift>;  // by id

struct Player {
    PlayerId Id = 0;
    std::string Token;
    std::string Name;
    std::int64_t Gems = 0;
    std::int64_t Energy = 0;
    std::int64_t EnergyTime = 0;  // of the last point
    Gifts Inbox;
    std::int64_t GiftTime = 0;  // of the last one
    std::int64_t LastGiftId = 0;
};

Player NewPlayer(PlayerId id, std::int64_t now);
void RenewEnergy(Player& player, const WorldSettings& settings, std::int64_t now);
// Removes the gifts that have expired, and adds those that have fallen due. Answers the new ones.
Gifts RenewGifts(Player& player, const WorldSettings& settings, std::int64_t now);

Document DescribePlayer(const Player& player);  // for "player"
Document DescribeEnergy(const Player& player);  // for "player", when nothing else has changed
Document DescribeGifts(const Gifts& gifts);     // for "gifts"

}  // namespace Server
