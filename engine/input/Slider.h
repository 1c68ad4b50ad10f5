#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// A number between two limits, which the player sets by a tap or by dragging. The track's left edge stands for the
// least value and its right edge for the greatest; handle and fill are its children, and are placed by their anchors.
class Slider : public Component {
public:
    float Value() const { return _value; }
    void SetValue(float value);     // is kept within the limits
    float NormalizedValue() const;  // from 0 to 1
    void SetNormalizedValue(float share) { SetValue(Lerp(_minValue, _maxValue, share)); }

    bool OnPointer(const PointerEvent& event) override;

    Event<float> OnValueChanged = Field("_onValueChanged");  // also when code changes it
    bool IsInteractable = Field("_interactable", true);      // false: it leaves the pointer to others, such as a button

protected:
    void OnWake() override { Show(); }

private:
    float Allowed(float value) const;
    void Show();

    float _minValue = Field("_minValue", 0.0f), _maxValue = Field("_maxValue", 1.0f);
    bool _wholeNumbers = Field("_wholeNumbers", false);
    float _value = Allowed(Field("_value", 0.0f));
    Ref<SceneObject> _track = Field("_track", SameObject);
    Ref<SceneObject> _handle = Field("_handle", Optional);
    Ref<SceneObject> _fill = Field("_fill", Optional);
};

}  // namespace Engine
