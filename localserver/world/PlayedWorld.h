#pragma once
#include "localserver/world/WorldSettings.h"

namespace Server {

// The world that people play in: it has its events and some seasons behind it, and a new player begins as World.json
// says. LoadWorldSettings alone gives the world of tests and benchmarks, where new players have a guild and so no
// tutorial. Throws std::runtime_error.
WorldSettings PlayedWorld(std::string product);

}  // namespace Server
