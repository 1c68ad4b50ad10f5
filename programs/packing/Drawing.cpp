/*
 * Finds the pieces of an SVG by their byte spans in its text, and draws chosen ones by deleting
 * the others from a copy of that text. The constructor scans the tags once and records the spans,
 * on which the later calls rely. From there the text goes through Draw, which parses and
 * rasterizes it, and for pieces and icons on through CutToEdges, which trims the empty border but
 * remembers the place on the sheet.
 */
#include "programs/packing/Drawing.h"

#include "engine/canvas/Svg.h"

#include <cstring>
#include <set>
#include <stdexcept>

namespace Packing {

using namespace Engine;

namespace {

constexpr int Margin = 2;  // pixels: a piece that is turned or stretched is smoothed into them

// Gives an empty string for other elements and for a group without an id. With id="Torso" one
// space after the g, the match is at 3, the quote at 6, and the name runs from 7 to the next quote
// of the same kind at 12.
std::string IdOfGroup(std::string_view tag) {
    const auto isSpace = [&](std::size_t at) { return std::string_view(" \t\r\n").find(tag[at]) != tag.npos; };
    if (!tag.starts_with("<g") || !isSpace(2)) return {};
    // The space before it keeps out attributes that merely end in id, such as data-id.
    for (auto at = tag.find("id="); at != tag.npos; at = tag.find("id=", at + 1))
        if (isSpace(at - 1)) return std::string(tag.substr(at + 4, tag.find(tag[at + 3], at + 4) - at - 4));
    return {};
}

Drawing::Cut Draw(const std::string& text, float scale) {
    const auto svg = Svg::Parse(text);
    if (!svg) throw std::runtime_error("it cannot be drawn");
    const auto pixels = [&](float units) { return std::max(1, static_cast<int>(std::lround(units * scale))); };
    return {svg->Rasterize(pixels(svg->Size().X), pixels(svg->Size().Y)).ToPixels(), {{}, svg->Size()}};
}

Drawing::Cut CutToEdges(const Drawing::Cut& sheet) {
    const Pixels& all = sheet.Pixels;
    const std::vector<Pixel> emptyRow(all.Width);
    // These start inside out, so the first visible row sets them and later rows search just the
    // columns still outside. right and bottom are exclusive.
    int left = all.Width, right = 0, top = all.Height, bottom = 0;
    for (int y = 0; y < all.Height; ++y) {
        const Pixel* row = &all.At(0, y);
        if (std::memcmp(row, emptyRow.data(), all.BytesPerRow()) == 0) continue;
        if (std::none_of(row, row + all.Width, [](const Pixel& pixel) { return pixel.A != 0; })) continue;
        top = std::min(top, y);
        bottom = y + 1;
        for (int x = 0; x < left; ++x)
            if (row[x].A != 0) left = x;
        for (int x = all.Width; x > right; --x)
            if (row[x - 1].A != 0) right = x;
    }
    // Without a visible pixel, left is still the width and right 0. The reset avoids a negative
    // size: the margins then make a transparent cut of at most 2 by 2 pixels.
    if (left >= right) left = right = top = bottom = 0;
    left = std::max(left - Margin, 0), right = std::min(right + Margin, all.Width);
    top = std::max(top - Margin, 0), bottom = std::min(bottom + Margin, all.Height);

    Pixels cut(right - left, bottom - top);
    for (int y = top; y < bottom; ++y) std::memcpy(&cut.At(0, y - top), &all.At(left, y), cut.BytesPerRow());
    // Divides by the real pixel count, which Draw has rounded, not by the scale. If 200 units are
    // drawn on 100 pixels, column 25 lies at 50 units.
    const auto onSheet = [&](int x, int y) {
        return Vector2{sheet.Place.Max.X * x / all.Width, sheet.Place.Max.Y * y / all.Height};
    };
    return {std::move(cut), {onSheet(left, top), onSheet(right, bottom)}};
}

}  // namespace

Drawing::Drawing(std::string text) : _text(std::move(text)) {
    // Reserved, so a piece of this name is refused like a duplicate.
    std::set<std::string> names{"Whole"};
    int depth = 0;
    for (std::size_t begin = _text.find('<'); begin != _text.npos;) {
        // A comment is skipped in one go, as tags inside it must not change the depth.
        const bool isComment = _text.compare(begin, 4, "<!--") == 0;
        const std::size_t last = _text.find(isComment ? "-->" : ">", begin);
        if (last == _text.npos) break;
        const std::string_view tag = std::string_view(_text).substr(begin, last + 1 - begin);
        // Tested before the tag itself changes the depth, so 1 means a direct child of the root.
        if (const std::string id = depth == 1 ? IdOfGroup(tag) : ""; !id.empty()) {
            if (!names.insert(id).second) throw std::runtime_error("the name " + id + " is taken");
            _pieces.push_back({id, begin});
        }
        if (tag[1] == '/')
            --depth;
        else if (tag[1] != '!' && tag[1] != '?' && !tag.ends_with("/>"))
            ++depth;
        // An End of 0 marks a piece that is still open. It is closed once the depth is back at 1:
        // after its closing tag, or at once if it closes itself.
        if (depth == 1 && !_pieces.empty() && _pieces.back().End == 0) _pieces.back().End = last + 1;
        begin = _text.find('<', last);
    }
    if (depth != 0) throw std::runtime_error("not all of its elements are closed");
    if (_pieces.empty()) throw std::runtime_error("it has no piece");
}

std::vector<std::string> Drawing::PieceNames() const {
    std::vector<std::string> names;
    for (const Span& piece : _pieces) names.push_back(piece.Name);
    return names;
}

// A quality of 200 gives two pixels per unit. What lies outside the pieces is drawn too, and is
// all that remains for an unknown name.
Drawing::Cut Drawing::Piece(const std::string& name, int quality) const {
    return CutToEdges(Draw(TextWith({name}), quality / 100.0f));
}

Drawing::Cut Drawing::Whole(int quality) const { return Draw(TextOfWhole(), quality / 100.0f); }

// Draws twice: at scale 1 to measure the visible part, then anew at the scale that fits, instead
// of stretching pixels. For a side of 64 and a measured 28 that is (64 - 8) / 28 = 2. Tiny
// drawings grow at most fourfold.
Pixels Drawing::Icon(int side, const Color& color) const {
    const std::string text = TextOfWhole();
    const Vector2 size = CutToEdges(Draw(text, 1)).Place.Size();
    const float scale = std::min((side - 4 * Margin) / std::max(size.X, size.Y), 4.0f);
    const Pixels cut = CutToEdges(Draw(text, scale)).Pixels;

    Pixels icon(side, side);
    const Pixel tint = ToPixel(color);
    const auto times = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
    const int width = std::min(cut.Width, side), height = std::min(cut.Height, side);
    for (int y = 0; y < height; ++y) {
        const Pixel* from = &cut.At(0, y);
        Pixel* to = &icon.At((side - width) / 2, (side - height) / 2 + y);
        for (int x = 0; x < width; ++x)
            to[x] = {times(from[x].R, tint.R), times(from[x].G, tint.G), times(from[x].B, tint.B), from[x].A};
    }
    return icon;
}

// Erases from the back, so that the offsets of the pieces before stay valid.
std::string Drawing::TextWith(const std::vector<std::string>& pieces) const {
    std::string text = _text;
    for (auto piece = _pieces.rbegin(); piece != _pieces.rend(); ++piece)
        if (std::ranges::count(pieces, piece->Name) == 0) text.erase(piece->Begin, piece->End - piece->Begin);
    return text;
}

// The category is the name up to its first dot, or all of it without one. Of Eyes.Open,
// Eyes.Closed, Torso and Extra.Hat this shows Eyes.Open and Torso, as Extra counts as seen from
// the start.
std::string Drawing::TextOfWhole() const {
    std::set<std::string> categories{"Extra"};
    std::vector<std::string> shown;
    for (const Span& piece : _pieces)
        if (categories.insert(piece.Name.substr(0, piece.Name.find('.'))).second) shown.push_back(piece.Name);
    return TextWith(shown);
}

}  // namespace Packing
