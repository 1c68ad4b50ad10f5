#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Tells of clicks on its object and on all below it. A button that is not interactable still keeps the clicks from what
// lies behind and above it.
class Button : public Component {
public:
    enum class Look { Normal, Highlighted, Pressed, Disabled };

    Event<> OnClick = Field("_onClick");

    bool IsInteractable() const;  // by its own flag and by the canvas groups around it
    void SetInteractable(bool interactable);
    Look CurrentLook() const { return _look; }

    bool OnPointer(const PointerEvent& event) override;

protected:
    virtual void ShowLook(Look look);  // with each change; tints the graphic
    void ForgetPointer();              // neither pressed nor highlighted until the pointer says so anew

    void OnEnable() override { RefreshLook(); }
    void OnCanvasGroupChanged() override { RefreshLook(); }

private:
    void RefreshLook();

    bool _interactable = Field("_interactable", true);
    Ref<Graphic> _graphic = Field("_graphic", Optional);  // else the one on its own object
    Color _highlightedTint = Field("_highlightedTint", Color{0.95f, 0.95f, 0.95f});
    Color _pressedTint = Field("_pressedTint", Color{0.7f, 0.7f, 0.7f});
    Color _disabledTint = Field("_disabledTint", Color{0.7f, 0.7f, 0.7f, 0.5f});
    Look _look = Look::Normal;
    bool _isPressed = false, _isUnderPointer = false;
};

}  // namespace Engine
