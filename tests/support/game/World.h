// A small world as the server would tell it, from tests/game/model/World.json: player 42 leads guild 10, which fights
// guild 20 in battle 12 (line 5 is running), a boss in battle 13 and guild 30 in the tournament battle 14. Every switch
// of the game settings is on.
#pragma once
#include <cstdint>
#include <string>

namespace Velmora {

namespace Bridge {
class Root;
}

// The roll takes the player from 100 to 150 points and from level 9 to 10. The answers are those to single questions:
// a name check, a search, a profile, a purchase.
enum class WorldStep { StaticData, Login, Roll, Answers };
constexpr WorldStep WorldSteps[] = {WorldStep::StaticData, WorldStep::Login, WorldStep::Roll, WorldStep::Answers};

constexpr std::int64_t WorldTime = 1700000000;  // of the login

std::string WorldDocument(WorldStep step);
void LoadWorld(Bridge::Root& root, WorldStep last = WorldStep::Answers);  // one update for each step

}  // namespace Velmora
