#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Is on or off, and shows one of two objects for it. The player changes it through a button that calls Flip.
class Toggle : public Component {
public:
    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);
    void Flip() { SetIsOn(!_isOn); }

    Event<bool> OnValueChanged = Field("_onValueChanged");  // also when code changes it

protected:
    void OnWake() override { Show(); }

private:
    void Show();

    bool _isOn = Field("_isOn", false);
    Ref<SceneObject> _whileOn = Field("_whileOn", Optional);
    Ref<SceneObject> _whileOff = Field("_whileOff", Optional);
};

}  // namespace Engine
