// Single bits of 32-bit numbers. Bit 0 is the lowest; an index counts modulo 32.
#pragma once
#include "engine/base/Namespaces.h"

#include <concepts>
#include <cstdint>

namespace Tessane::BitwiseUtils {

template <class T>
concept Bits = std::same_as<T, std::int32_t> || std::same_as<T, std::uint32_t>;

constexpr int MaxBits(Bits auto) { return 32; }

template <Bits T>
constexpr T SetBit(T value, int index, bool set) {
    const auto mask = static_cast<T>(1u << (index & 31));
    return set ? value | mask : value & ~mask;
}

constexpr bool GetBit(Bits auto value, int index) { return (value >> (index & 31) & 1) != 0; }

}  // namespace Tessane::BitwiseUtils
