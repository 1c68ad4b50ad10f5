#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Routine.h"

#include <optional>

namespace Velmora {

// When "5 minutes ago" has to be written anew: at each whole minute of the age, and never after a day.
std::optional<std::int64_t> NextAgeRefresh(std::int64_t timestamp, std::int64_t now);

// Calls `show` at once, and again at each of those moments of the server's clock.
//
//     RunUntilDisabled(_renewal, ShowGrowingAge(seen, [this, seen] { _time->Setup(seen); }));
Routine ShowGrowingAge(std::int64_t timestamp, std::function<void()> show);

}  // namespace Velmora
