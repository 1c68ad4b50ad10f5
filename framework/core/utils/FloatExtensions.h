#pragma once
#include "engine/base/Namespaces.h"

#include <string>

namespace Tessane::FloatExtensions {

bool AlmostEquals(float a, float b, float precision);  // false with a NaN

// With at most that many decimals (0 to 15), ties to even, a point and no trailing zeros: "1.2" for 1.25 and 1.
std::string Round(float value, int decimalPlaces);

}  // namespace Tessane::FloatExtensions
