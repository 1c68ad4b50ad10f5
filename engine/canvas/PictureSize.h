#pragma once
#include <string_view>

namespace Engine {

bool IsPng(std::string_view bytes);  // both by the first bytes alone
bool IsJpeg(std::string_view bytes);

// Whether the head of a PNG or JPEG file names no side above `longestSide`. False for anything else. A small file may
// unpack to gigabytes, so ask before decoding.
bool HasSidesUpTo(std::string_view bytes, unsigned longestSide);

}  // namespace Engine
