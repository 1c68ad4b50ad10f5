#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace Engine {

bool IsPng(std::string_view bytes);  // both by the first bytes alone
bool IsJpeg(std::string_view bytes);

// Whether the head of a PNG or JPEG file names no side above `longestSide`. False for anything else. A small file may
// unpack to gigabytes, so ask before decoding.
bool HasSidesUpTo(std::string_view bytes, unsigned longestSide);

// A PNG file without the texts in it: the library would unpack a thousand of them, 8 MB each, before the first row.
std::string WithoutTexts(std::string_view png);

// The scans of a JPEG file. Each costs the decoder a pass over the whole picture, though it may be only 16 bytes long.
std::size_t CountScans(std::string_view jpeg);

}  // namespace Engine
