#include "engine/text/Label.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/text/Utf8.h"

namespace Engine {

static const Registered<Label> registered{{"SetText", &Label::SetText}};

namespace {

// How much of the spare room lies before the text: none, half or all.
template <class Alignment>
float ShareOf(Alignment alignment) {
    return static_cast<float>(alignment) / 2;
}

}  // namespace

void Label::SetText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    _typeset.reset();
}

void Label::SetReadsTags(bool readsTags) {
    _readsTags = readsTags;
    _typeset.reset();
}

Vector2 Label::SizeAt(float width) const {
    return _text.empty() ? Vector2{} : LayOut(RoomIn({width, Object().LocalRect().Size().Y})).Size();
}

Vector2 Label::PreferredSize() const {
    const Vector2 size = _text.empty() ? Vector2{} : Layout().Size();
    return {_wraps || _shortens ? -1 : size.X, _wraps && _shortens ? -1 : size.Y};
}

std::string Label::LinkAt(Vector2 screenPoint) const { return Layout().LinkAt(PointInText(screenPoint)); }

const TextLayout& Label::Layout() const { return TypesetFor(Object().LocalRect()).Layout; }

Vector2 Label::TextOrigin() const { return OriginIn(Object().LocalRect()); }

Vector2 Label::PointInText(Vector2 screenPoint) const { return Object().FromWorld(screenPoint) - TextOrigin(); }

void Label::Draw(Painter& painter, const Visual& visual) {
    if (_text.empty()) return;
    Typeset& typeset = TypesetFor(visual.Box);
    typeset.Picture.Draw(painter, visual, typeset.Layout, OriginIn(visual.Box), GetColor());
}

// An object without a width has not been given one yet: a column of single letters would help nobody.
TextRoom Label::RoomIn(Vector2 size) const {
    if (size.X <= 0 || !(_wraps || _shortens)) return {};
    return {size.X, _wraps && _shortens ? std::optional(size.Y) : std::nullopt, _wraps, _shortens};
}

TextLayout Label::LayOut(const TextRoom& room) const {
    RichText text = _readsTags ? ReadTags(_text) : RichText{ValidUtf8(_text), {}};
    if (_bold) text.Spans.insert(text.Spans.begin(), {RichText::Style::Bold, {}, 0, text.Plain.size()});
    return {std::move(text), _fontSize, room, _alignment};
}

Label::Typeset& Label::TypesetFor(const Rect& box) const {
    const TextRoom room = RoomIn(box.Size());
    if (!_typeset || _typeset->Room != room) _typeset = std::make_unique<Typeset>(Typeset{room, LayOut(room), {}});
    return *_typeset;
}

// A layout with a width has aligned its lines itself.
Vector2 Label::OriginIn(const Rect& box) const {
    const Typeset& typeset = TypesetFor(box);
    const Vector2 spare = box.Size() - typeset.Layout.Size();
    return Scroll + Vector2{box.Min.X + (typeset.Room.Width ? 0 : spare.X * ShareOf(_alignment)),
                            box.Max.Y - spare.Y * ShareOf(_verticalAlignment)};
}

}  // namespace Engine
