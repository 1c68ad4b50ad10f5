#pragma once
#include "engine/text/Label.h"

namespace Engine {

// What an input field adds to the object of its label: it cuts the text off at the edges, scrolls it, and draws the
// caret and the selection over it. Places are bytes of the label's text.
class TextCaret : public Graphic {
public:
    TextCaret() { SetCatchesPointer(false); }

    void MoveTo(std::size_t place, std::size_t anchor);  // and scrolls as little as it takes to have `place` in view

    void Affect(Visual& visual) const override;
    void Draw(Painter& painter, const Visual& visual) override;

    bool IsLit = false;
    Color SelectionColor;

private:
    Ref<Label> _label = Object().Get<Label>();
    std::size_t _place = 0, _anchor = 0;
};

}  // namespace Engine
