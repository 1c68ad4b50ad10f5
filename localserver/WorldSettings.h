// The figures of the local server's world.
#pragma once
#include <cstdint>

namespace Server {

struct WorldSettings {
    std::int64_t EnergySeconds;  // for one point
    std::int64_t GiftSeconds;    // between two gifts to a player
};

WorldSettings LoadWorldSettings();  // from localserver/World.json; throws std::runtime_error

}  // namespace Server
