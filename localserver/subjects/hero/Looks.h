// What heroes wear and ride: "skin" and "horse".
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// Gives one of the world's own people a look for their "gender", which it takes away, and perhaps a mount. The same
// person always gets the same. A master wears what no new player gets. The people of Guilds.json are dressed before the
// guilds open.
void DressOwnPerson(const World& world, PlayerId id, Document& person);

// What a portrait shows of a "skin": skin colour, hair, face addition, eyes and gender. Twins have the same.
std::string FaceOf(const Document& person);

// The bonus of the player's mount in per cent, while they ride: its "bon_att" or "bon_gift", as `kind` says.
std::int64_t MountBonus(const World& world, const Player& player, std::string_view kind, std::int64_t now);

}  // namespace Server
