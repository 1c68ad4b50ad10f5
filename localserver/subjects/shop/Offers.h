// What players are offered. Each has their own "offers", with their counts and ends.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

bool IsOnSale(const Document& offer, std::int64_t now);

// Counts the purchase, gives the "rw", and reveals what follows in a chain. The answer gets all that has changed. Gives
// false, and does nothing, when the player has no offer of that key.
bool GiveOffer(const World& world, Player& player, std::string_view key, std::int64_t now, Document& answer);

void RenewFreeOffers(World& world, Player& player, std::int64_t now);  // as at midnight; the player is told

}  // namespace Server
