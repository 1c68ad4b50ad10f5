/*
 * Keeps the caret in view by scrolling the label, clips what is drawn to the box, and paints
 * selection and caret. MoveTo stores both places and sets the label's Scroll; Draw then gets its
 * positions from TextOrigin, which already includes that scroll.
 */
#include "engine/input/TextCaret.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Painter.h"

namespace Engine {

namespace {

constexpr Vector2 HalfCaretWidth{1, 0};

// `text` and `caret` are where they would be without scrolling.
float ScrollAlong(float Vector2::*axis, Vector2 former, const Rect& view, const Rect& text, const Rect& caret) {
    // First keeps the former scroll as far as it leaves no needless gap, then shifts it just
    // enough for the caret. With a view from 0 to 100, text from 0 to 250 and a caret at 180, a
    // former 0 becomes -80. If the text shrinks to 120, the limit is -20.
    const float withoutGap = std::clamp(former.*axis, std::min(0.0f, view.Max.*axis - text.Max.*axis),
                                        std::max(0.0f, view.Min.*axis - text.Min.*axis));
    return std::max(std::min(withoutGap, view.Max.*axis - caret.Max.*axis), view.Min.*axis - caret.Min.*axis);
}

}  // namespace

void TextCaret::MoveTo(std::size_t place, std::size_t anchor) {
    _place = place;
    _anchor = anchor;
    const TextLayout& layout = _label->Layout();
    const Vector2 former = _label->Scroll, origin = _label->TextOrigin() - former;
    const Rect view = Object().LocalRect(), caret = layout.CaretAt(place).Moved(origin);
    const Rect text = Rect{{0, -layout.Size().Y}, {layout.Size().X, 0}}.Moved(origin);
    _label->Scroll = {ScrollAlong(&Vector2::X, former, view, text, caret),
                      _label->Wraps() ? ScrollAlong(&Vector2::Y, former, view, text, caret) : 0};
}

void TextCaret::Affect(Visual& visual) const {
    // Widened like the caret itself, so that a caret at the very edge is not cut.
    visual.Clip = visual.Clip.Overlap(visual.ToScreen.Bounds(visual.Box.Grown(HalfCaretWidth)));
}

void TextCaret::Draw(Painter& painter, const Visual& visual) {
    const TextLayout& layout = _label->Layout();
    const Vector2 origin = _label->TextOrigin();
    // The selection may run backwards from the anchor, so the places are put in order first.
    for (const Rect& area : layout.AreasOf(std::min(_place, _anchor), std::max(_place, _anchor)))
        painter.Draw(nullptr, area.Moved(origin), visual, SelectionColor);
    if (IsLit)
        painter.Draw(nullptr, layout.CaretAt(_place).Moved(origin).Grown(HalfCaretWidth), visual, _label->GetColor());
}

}  // namespace Engine
