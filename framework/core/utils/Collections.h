#pragma once
#include "engine/base/Namespaces.h"

#include <algorithm>
#include <iterator>

namespace Tessane {

// Removes each entry for which `match(key, value)` is true; it is asked once for each, and must leave the map alone.
void RemoveAll(auto& map, auto match) {
    for (auto entry = map.begin(); entry != map.end();)
        entry = match(entry->first, entry->second) ? map.erase(entry) : std::next(entry);
}

// Of the first element that `selects`; -1 when there is none.
int IndexOf(const auto& list, auto selects) {
    const auto found = std::ranges::find_if(list, selects);
    return found == std::end(list) ? -1 : static_cast<int>(std::distance(std::begin(list), found));
}

}  // namespace Tessane
