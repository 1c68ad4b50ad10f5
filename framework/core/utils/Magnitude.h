#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>

namespace Tessane {

// The absolute value. Unsigned, since the smallest 64-bit number has no positive one.
constexpr std::uint64_t Magnitude(std::int64_t value) {
    const auto bits = static_cast<std::uint64_t>(value);
    return value < 0 ? 0 - bits : bits;
}

}  // namespace Tessane
