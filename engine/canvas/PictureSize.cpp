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

// Each segment: 0xff, its kind, its length. The frame's segment goes on with precision, height and width.
std::optional<std::uint32_t> LongestSideOfJpeg(std::string_view bytes) {
    for (std::size_t at = 2; at + 9 <= bytes.size() && bytes[at] == '\xff';) {
        const std::uint32_t kind = BigEndian(bytes, at + 1, 1);
        const bool isPadding = kind == 0xff;
        const bool isFrame = kind >= 0xc0 && kind <= 0xc2;  // the others are rare, and may cost the decoder seconds
        const bool mayPrecedeFrame = kind == 0xc4 || kind >= 0xdb;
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

std::string WithoutTexts(std::string_view png) {
    constexpr std::size_t SignatureSize = 8, FrameSize = 12;  // of a chunk: its length, kind and checksum
    std::string kept(png.substr(0, SignatureSize));
    for (std::size_t at = kept.size(); at < png.size();) {
        const std::string_view chunk = png.substr(at, BigEndian(png, at, 4) + FrameSize);
        const std::string_view kind = chunk.substr(std::min<std::size_t>(4, chunk.size()), 4);
        if (kind != "tEXt" && kind != "zTXt" && kind != "iTXt") kept += chunk;
        at += chunk.size();
    }
    return kept;
}

std::size_t CountScans(std::string_view jpeg) {
    constexpr std::string_view Start = "\xff\xda";  // never inside of a scan: there a 0 follows each 0xff
    std::size_t count = 0;
    for (auto at = jpeg.find(Start); at != jpeg.npos; at = jpeg.find(Start, at + Start.size())) ++count;
    return count;
}

}  // namespace Engine
