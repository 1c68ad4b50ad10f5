// What heroes wear and ride: "skin" and "horse".
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// Gives one of the world's own people a look for his "gender", which it takes away, and perhaps a mount. The same seed
// and id give the same look. A master wears what no new player gets. Those of Guilds.json are dressed before the guilds
// open.
void DressOwnPerson(const World& world, PlayerId id, Document& person);

// What a portrait shows of a "skin": skin colour, hair, what adorns it, eyes and gender. Twins have the same.
std::string FaceOf(const Document& person);

// In per cent, while he rides: "bon_att" of his mount, or "bon_gift".
std::int64_t MountBonus(const World& world, const Player& player, std::string_view kind, std::int64_t now);

}  // namespace Server
