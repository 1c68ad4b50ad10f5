#include "engine/canvas/PictureSize.h"

#include <algorithm>
#include <cstdint>
#include <optional>

namespace Engine {

namespace {

std::uint32_t BigEndian(std::string_view bytes, std::size_t at, std::size_t count) {
    std::uint32_t number = 0;
    for (const unsigned char byte : bytes.substr(at, count)) number = number << 8 | byte;
    return number;
}

// The first chunk: its length, "IHDR", width, height.
std::optional<std::uint32_t> LongestSideOfPng(std::string_view bytes) {
    if (bytes.size() < 24 || bytes.substr(12, 4) != "IHDR") return std::nullopt;
    return std::max(BigEndian(bytes, 16, 4), BigEndian(bytes, 20, 4));
}

// Each segment: 0xff, its kind, its length. That of the frame goes on with precision, height and width.
std::optional<std::uint32_t> LongestSideOfJpeg(std::string_view bytes) {
    for (std::size_t at = 2; at + 9 <= bytes.size() && bytes[at] == '\xff';) {
        const std::uint32_t kind = BigEndian(bytes, at + 1, 1);
        const bool isPadding = kind == 0xff;
        const bool isFrame = kind >> 4 == 0xc && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
        const bool mayPrecedeFrame = kind >> 4 == 0xc || kind >= 0xdb;
        if (isFrame) return std::max(BigEndian(bytes, at + 5, 2), BigEndian(bytes, at + 7, 2));
        if (!mayPrecedeFrame) break;
        at += isPadding ? 1 : 2 + BigEndian(bytes, at + 2, 2);
    }
    return std::nullopt;
}

}  // namespace

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG"); }

bool IsJpeg(std::string_view bytes) { return bytes.starts_with("\xff\xd8"); }

bool HasSidesUpTo(std::string_view bytes, unsigned longestSide) {
    const auto side = IsPng(bytes) ? LongestSideOfPng(bytes) : IsJpeg(bytes) ? LongestSideOfJpeg(bytes) : std::nullopt;
    return side && *side <= longestSide;
}

}  // namespace Engine
