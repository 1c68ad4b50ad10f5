// What the model knows of any player. It may know him as the own player, as a guild's member and by his profile, and
// they count in this order.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace Velmora::Bridge {
class Root;
}

namespace Velmora::PlayerFacts {

std::optional<int> LevelOf(const Bridge::Root& data, std::int64_t playerId);
std::int64_t AvatarTimestampOf(const Bridge::Root& data, std::int64_t playerId);  // 0: he has no picture
std::string CountryCodeOf(const Bridge::Root& data, std::int64_t playerId);       // battles are asked too; may be empty
bool HasReachedLevelCap(const Bridge::Root& data, std::int64_t playerId);         // that of his guild's division

}  // namespace Velmora::PlayerFacts
