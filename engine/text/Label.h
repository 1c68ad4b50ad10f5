#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextPicture.h"

namespace Engine {

enum class VerticalAlignment { Top, Middle, Bottom };
constexpr std::string_view NamesOf(VerticalAlignment) { return "Top Middle Bottom"; }

// A text in its object's rectangle, with the tags of RichText.h. What does not fit sticks out.
//
// "_wraps": false keeps a name or a number on one line; "_readsTags": false shows a player's text as they wrote it.
// With "_shortens": true it ends in "…" instead of sticking out, and a layout group leaves it the room that it has.
class Label : public Graphic {
public:
    const std::string& Text() const { return _text; }  // as it was set
    void SetText(const std::string& text);
    void SetReadsTags(bool readsTags);
    bool ReadsTags() const { return _readsTags; }
    bool Wraps() const { return _wraps; }
    bool Shortens() const { return _shortens; }

    // Measuring and asking need no frame and draw nothing.
    Vector2 SizeAt(float width) const;              // of the text alone; an empty one has none
    Vector2 PreferredSize() const override;         // the height at the present width; if it never wraps, the width too
    std::string LinkAt(Vector2 screenPoint) const;  // its id, or empty

    const TextLayout& Layout() const;                // at the present width; good until the text or that width changes
    Vector2 TextOrigin() const;                      // the layout's upper left corner, in the object's own space
    Vector2 PointInText(Vector2 screenPoint) const;  // in the layout's space

    void Draw(Painter& painter, const Visual& visual) override;

    Vector2 Scroll;  // moves the text within the rectangle

private:
    struct Typeset {
        TextRoom Room;
        TextLayout Layout;
        TextPicture Picture;
    };

    TextRoom RoomIn(Vector2 size) const;
    TextLayout LayOut(const TextRoom& room) const;
    Typeset& TypesetFor(const Rect& box) const;
    Vector2 OriginIn(const Rect& box) const;

    std::string _text = Field("_text");
    float _fontSize = Field("_fontSize", 24.0f);
    TextAlignment _alignment = Field("_alignment", TextAlignment::Center);
    VerticalAlignment _verticalAlignment = Field("_verticalAlignment", VerticalAlignment::Middle);
    bool _bold = Field("_bold", false);
    bool _wraps = Field("_wraps", true);
    bool _shortens = Field("_shortens", false);
    bool _readsTags = Field("_readsTags", true);

    mutable std::unique_ptr<Typeset> _typeset;  // made when it is first needed
};

}  // namespace Engine
