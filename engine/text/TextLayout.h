#pragma once
#include "engine/base/Geometry.h"
#include "engine/canvas/Pixels.h"
#include "engine/text/RichText.h"

#include <memory>
#include <optional>

struct _PangoLayout;

namespace Engine {

enum class TextAlignment { Left, Center, Right };
constexpr std::string_view NamesOf(TextAlignment) { return "Left Center Right"; }

// What a text is set into.
struct TextRoom {
    std::optional<float> Width;   // none: one line, however long
    std::optional<float> Height;  // for a text that wraps and shortens; one line is always shown
    bool Wraps = false;           // false: one line, and its line breaks are spaces
    bool Shortens = false;        // what does not fit gives way to "…"
    bool operator==(const TextRoom&) const = default;
};

// A text set in lines, in the game's font. It is the same at every scale of the window. Lengths are canvas units from
// the upper left corner, so y is negative inside the text. Places in the text are bytes of RichText::Plain.
class TextLayout {
public:
    TextLayout(RichText text, float fontSize, const TextRoom& room, TextAlignment alignment);

    Vector2 Size() const;    // of the widest line and of all lines; an empty text has one
    Rect InkBounds() const;  // what the letters cover, which may stick out of the lines
    bool IsShortened() const;

    std::vector<Rect> AreasOf(std::size_t begin, std::size_t end) const;  // at least one for each line of the range
    std::string LinkAt(Vector2 point) const;                              // its id, or empty
    Rect CaretAt(std::size_t place) const;                                // an upright line
    std::size_t PlaceNearest(Vector2 point) const;
    // One letter forwards or backwards, with its accents and whatever else is joined to it.
    std::size_t PlaceAfter(std::size_t place) const { return Step(place, 1); }
    std::size_t PlaceBefore(std::size_t place) const { return Step(place, -1); }

    // `area` must be a whole number of pixels wide and high. `color` is for what has none of its own.
    Pixels Rasterize(const Rect& area, float pixelsPerUnit, const Color& color) const;

private:
    std::size_t Step(std::size_t place, int direction) const;

    RichText _text;
    std::unique_ptr<_PangoLayout, void (*)(void*)> _layout;
};

}  // namespace Engine
