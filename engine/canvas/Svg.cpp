#include "engine/canvas/Svg.h"

#include <fmt/format.h>
#include <sstream>

namespace Engine {

namespace {

// Removes an attribute from the text of a tag and gives its value; empty when there is none.
std::string TakeAttribute(std::string& attributes, std::string_view name) {
    for (std::size_t at = 0;;) {
        const std::size_t opening = attributes.find_first_of("\"'", at);
        if (opening == attributes.npos) return {};
        const std::size_t closing = attributes.find(attributes[opening], opening + 1);
        if (closing == attributes.npos) return {};
        const std::size_t begin = attributes.find_first_not_of(" \t\r\n", at);
        if (attributes.substr(begin, attributes.find_first_of("= \t\r\n", begin) - begin) == name) {
            std::string value = attributes.substr(opening + 1, closing - opening - 1);
            attributes.erase(at, closing + 1 - at);
            return value;
        }
        at = closing + 1;
    }
}

float LengthInPixels(const std::string& text) {  // 0 for any other unit
    float length = 0;
    std::string unit;
    std::istringstream(text) >> length >> unit;
    return unit.empty() || unit == "px" ? length : 0;
}

Vector2 SizeOfViewBox(std::string text) {
    std::ranges::replace(text, ',', ' ');
    Vector2 corner, size;
    std::istringstream(text) >> corner.X >> corner.Y >> size.X >> size.Y;
    return size;
}

bool HasArea(Vector2 size) { return size.X > 0 && size.Y > 0; }

}  // namespace

std::optional<Svg> Svg::Parse(std::string_view text) {
    constexpr std::string_view root = "<svg";
    const std::size_t begin = text.find(root), end = text.find('>', begin);
    if (end == text.npos || text.find("</svg", end) == text.npos) return std::nullopt;
    std::string attributes(text.substr(begin + root.size(), end - begin - root.size()));

    Svg svg;
    svg._size = {LengthInPixels(TakeAttribute(attributes, "width")),
                 LengthInPixels(TakeAttribute(attributes, "height"))};
    std::string viewBox = TakeAttribute(attributes, "viewBox");
    TakeAttribute(attributes, "preserveAspectRatio");
    if (!HasArea(svg._size)) svg._size = SizeOfViewBox(viewBox);
    if (!HasArea(svg._size)) return std::nullopt;
    if (viewBox.empty()) viewBox = fmt::format("0 0 {} {}", svg._size.X, svg._size.Y);
    svg._rest = fmt::format(R"(viewBox="{}" preserveAspectRatio="none"{}{})", viewBox, attributes, text.substr(end));
    return svg;
}

// The decoder scales both ways alike, so the size is written into the drawing itself.
Pixels Svg::Rasterize(int width, int height) const {
    auto pixels = DecodePixels(fmt::format(R"(<svg width="{}" height="{}" {})", width, height, _rest));
    return pixels ? std::move(*pixels) : Pixels(width, height);
}

}  // namespace Engine
