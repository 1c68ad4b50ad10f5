#pragma once
#include "engine/canvas/Stroke.h"

namespace Engine {

// The pixels of `area` that a turned or sheared source gives, with soft edges; clear ones around it. pixman can do that
// too, at three times the cost.
std::vector<std::uint32_t> Turned(const Stroke& stroke, const PixelBox& area);

}  // namespace Engine
