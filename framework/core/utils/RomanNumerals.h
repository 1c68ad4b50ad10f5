#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <string>

namespace Tessane::RomanNumerals {

std::string ToRoman(std::uint32_t number);  // empty for 0; from 4000 on with further M's

}  // namespace Tessane::RomanNumerals
