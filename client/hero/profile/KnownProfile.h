#pragma once
#include <cstdint>
#include <string>

namespace Velmora {

namespace Bridge {
class Root;
}

// What the model knows of a player so far: as the own player, as a guild's member, or by their profile.
struct KnownProfile {
    std::string Name, Message;
    std::int64_t GuildId = 0;
};

KnownProfile KnownProfileOf(const Bridge::Root& data, std::int64_t playerId);

}  // namespace Velmora
