// What opening a chest costs, and whether the player can pay.
#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>

namespace Velmora {

namespace Bridge {
class Root;
class SeasonChest;
class StaticChest;
}  // namespace Bridge

constexpr int ManyChests = 10;

// The keys that count for a chest: its entry's own for an event chest, else all that the player owns. Either may be
// null.
std::int64_t KeysFor(const Bridge::Root& data, const Bridge::StaticChest* chest, const Bridge::SeasonChest* entry);

int PriceOf(const Bridge::StaticChest& chest, int amount);  // in gems, or for an event chest in its keys

enum class ChestRefusal { None, NotForKeys, TooFewKeys, TooFewGems };
struct ChestMeans {
    std::int64_t Keys = 0, Gems = 0;
    bool TakesKeys = true;
};
// Keys are compared with the number of chests, whatever an event chest's price says.
ChestRefusal CheckOpening(const Bridge::StaticChest& chest, int amount, bool usingKey, const ChestMeans& means);

}  // namespace Velmora
