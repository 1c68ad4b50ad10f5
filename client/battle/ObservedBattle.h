#pragma once
#include <cstdint>

namespace Velmora {

// A battle of other guilds is observed while one of its screens is on. Each calls this when it is switched off.
void StopObservingUnlessShown(std::int64_t battleId);

}  // namespace Velmora
