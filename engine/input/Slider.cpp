/*
 * Turns a tap or drag on the track into a value and places the handle and fill to match. The
 * pointer's position becomes a share of the track's width, then a value that SetValue limits,
 * stores, shows and announces in that order, so a listener finds everything up to date.
 */
#include "engine/input/Slider.h"

#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"

namespace Engine {

static const Registered<Slider> registered{{"SetValue", &Slider::SetValue}};

void Slider::SetValue(float value) {
    value = Allowed(value);
    if (std::exchange(_value, value) == value) return;
    Show();
    OnValueChanged(value);
}

float Slider::NormalizedValue() const {
    return _maxValue > _minValue ? (_value - _minValue) / (_maxValue - _minValue) : 0;
}

// A press alone changes nothing, and a drag up or down is left to the list around it.
bool Slider::OnPointer(const PointerEvent& event) {
    using Kind = PointerEvent::Kind;
    if (!IsInteractable || !event.IsInteractable) return false;
    if (event.What == Kind::DragBegin) return std::abs(event.Movement.X) >= std::abs(event.Movement.Y);
    if (event.What != Kind::Click && event.What != Kind::Drag) return event.What == Kind::Down;
    // On a track from -100 to 100, a point at 50 gives 0.75; with limits 0 and 10 that is 7.5, or
    // 8 in whole numbers.
    if (const Rect track = _track->LocalRect(); track.Size().X > 0)
        SetNormalizedValue((_track->FromWorld(event.Position).X - track.Min.X) / track.Size().X);
    return true;
}

// Rounds before limiting, so rounding cannot carry the value past a limit.
float Slider::Allowed(float value) const {
    return std::fmax(_minValue, std::fmin(_wholeNumbers ? std::round(value) : value, _maxValue));
}

void Slider::Show() {
    _handle->Placement.AnchorMin.X = _handle->Placement.AnchorMax.X = NormalizedValue();
    _fill->Placement.AnchorMax.X = NormalizedValue();
}

}  // namespace Engine
