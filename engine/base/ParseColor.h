#pragma once
#include "engine/base/Geometry.h"

#include <optional>
#include <string_view>

namespace Engine {

std::optional<Color> ParseColor(std::string_view text);  // "#rrggbb", "#rrggbbaa", "#rgb" or "#rgba"

}  // namespace Engine
