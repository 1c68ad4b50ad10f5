// What the model knows of any player. It may know them as the player of this device, as a member of a guild and by a
// profile. The first of these counts.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace Velmora::Bridge {
class Root;
}

namespace Velmora::PlayerFacts {

std::optional<int> LevelOf(const Bridge::Root& data, std::int64_t playerId);
std::int64_t AvatarTimestampOf(const Bridge::Root& data, std::int64_t playerId);  // 0: they have no picture
std::string CountryCodeOf(const Bridge::Root& data, std::int64_t playerId);       // battles are asked too; may be empty
bool HasReachedLevelCap(const Bridge::Root& data, std::int64_t playerId);         // the cap of their guild's division

}  // namespace Velmora::PlayerFacts
