#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {

// Whatever shows a share from 0 to 1.
class ProgressBarBase : public Component {
public:
    virtual float Value() const { return 0; }
    virtual void SetValue(float /*value*/) {}
};

// Stretches its foreground across the parent's width, from the foreground's lower anchor to the value.
class ProgressBar : public ProgressBarBase {
public:
    static constexpr float NeverSet = -1;

    float Value() const override { return _value; }
    void SetValue(float value) override;  // clamped; what is not a number, as 0 of 0, is 0

protected:
    void OnWake() override;

private:
    float _initialValue = Field("_initialValue", 0.0f);  // unless a value was set before it woke
    Ref<SceneObject> _foregroundTransform = Field("_foregroundTransform");
    float _value = NeverSet;
};

}  // namespace Tessane
