#pragma once
#include "engine/canvas/Pixels.h"

#include <string>

namespace Engine {

std::string EncodePng(const Pixels& pixels);  // any thread; the bytes of a PNG file, empty after a failure

}  // namespace Engine
