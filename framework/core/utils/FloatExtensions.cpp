#include "framework/core/utils/FloatExtensions.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Tessane::FloatExtensions {

bool AlmostEquals(float a, float b, float precision) { return std::abs(a - b) <= precision; }

std::string Round(float value, int decimalPlaces) {
    char digits[64];  // the largest float has 39 before the point
    const int decimals = std::clamp(decimalPlaces, 0, 15);
    std::string text(digits, std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, decimals).ptr);
    if (decimals > 0) text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text == "-0" ? "0" : text;
}

}  // namespace Tessane::FloatExtensions
