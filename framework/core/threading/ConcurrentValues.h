#pragma once
#include "engine/base/Namespaces.h"

#include <atomic>
#include <cstdint>

namespace Tessane {

using ConcurrentBool = std::atomic<bool>;          // starts as false
using ConcurrentLong = std::atomic<std::int64_t>;  // starts as 0; += gives the new value

}  // namespace Tessane
