// What a player is offered. Each has his own "offers", with their counts and ends.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

bool IsOnSale(const Document& offer, std::int64_t now);

// Counts the purchase, gives the "rw", and reveals what follows in a chain. The answer gets all that has changed.
// False, and nothing happens, when he has no offer of that key.
bool GiveOffer(const World& world, Player& player, std::string_view key, std::int64_t now, Document& answer);

void RenewFreeOffers(World& world, Player& player, std::int64_t now);  // as at midnight; he is told

}  // namespace Server
