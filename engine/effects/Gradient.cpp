/*
 * Picks a colour from an evenly spaced list by a share of its length.
 */
#include "engine/effects/Gradient.h"

#include "engine/content/Field.h"

namespace Engine {

Color Gradient::At(float share) const {
    if (Colors.empty()) return {};
    // With three colours, a share of 0.75 gives place 1.5, halfway from the second to the third.
    // NaN counts as 0.
    const float place = share > 0 ? share * static_cast<float>(Colors.size() - 1) : 0;
    if (!(place < static_cast<float>(Colors.size() - 1))) return Colors.back();
    const auto before = static_cast<std::size_t>(place);
    return Lerp(Colors[before], Colors[before + 1], place - static_cast<float>(before));
}

void ReadValue(const Value& value, Gradient& target) { target.Colors = Fields::Make<std::vector<Color>>(value); }

}  // namespace Engine
