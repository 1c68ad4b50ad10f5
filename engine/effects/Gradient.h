#pragma once
#include "engine/base/Geometry.h"

#include <vector>

namespace Engine {

struct Value;

// Colours at equal distances, which run into each other. Without any it is white.
struct Gradient {
    std::vector<Color> Colors;

    Color At(float share) const;  // the first one up to 0, the last one from 1
};

void ReadValue(const Value& value, Gradient& target);  // ["#ffcc00", "#ff000000"]

}  // namespace Engine
