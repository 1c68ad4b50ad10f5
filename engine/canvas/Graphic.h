#pragma once
#include "engine/scene/Component.h"

namespace Engine {

class Painter;

// What can be seen and touched. By itself it draws nothing: an unseen area that catches the pointer.
class Graphic : public Component {
public:
    const Color& GetColor() const { return _color; }
    void SetColor(const Color& color) { _color = color; }
    void SetAlpha(float alpha) { _color.A = alpha; }
    const Color& Tint() const { return _tint; }  // a passing look: all that it draws is multiplied by it
    void SetTint(const Color& tint) { _tint = tint; }
    bool CatchesPointer() const { return _catchesPointer; }
    void SetCatchesPointer(bool catches) { _catchesPointer = catches; }

    bool IsDrawn() const final { return true; }
    virtual Rect ScreenBounds(const Visual& visual) const;  // of what it draws; out of sight it is left out
    virtual void Draw(Painter&, const Visual&) {}

private:
    Color _color = Field("_color", Color{});
    Color _tint;
    bool _catchesPointer = Field("_catchesPointer", true);
};

}  // namespace Engine
