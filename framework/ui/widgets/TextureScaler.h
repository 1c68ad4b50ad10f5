#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Pixels.h"

namespace Tessane::TextureScaler {

enum class EnableThreads { No, Yes };  // with Yes each processor takes a slice of the rows; the result is the same

// Resizes in place, each new pixel a copy of one old pixel. Nothing changes when either picture would be empty.
// Any thread may call it.
void Point(Pixels& texture, int newWidth, int newHeight, EnableThreads enableThreads = EnableThreads::No);

}  // namespace Tessane::TextureScaler
