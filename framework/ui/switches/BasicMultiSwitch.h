// What new kinds of switch derive from. See ArraySwitches.cpp and ValueSwitches.cpp for examples.
#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

// Keeps the state. When it wakes without one, it takes the template's default.
class BasicMultiSwitch : public MultiSwitch {
public:
    int State() const override { return _state; }
    void SetState(int value, MultiSwitchAnimationMode animationMode) override;
    using MultiSwitch::SetState;

    void DEBUG_Refresh();  // applies the stored state again

protected:
    void OnWake() override;

    // At every SetState, also with a repeated state. State() is the new one already.
    virtual void SetStateInternal(int /*oldValue*/, int /*newValue*/, MultiSwitchAnimationMode) {}

    // The value shape: the entry to apply. Null for a repeated state, and for one outside the list.
    template <class T>
    static const T* Changed(const std::vector<T>& values, int oldValue, int newValue) {
        return oldValue != newValue && newValue >= 0 && newValue < std::ssize(values) ? &values[newValue] : nullptr;
    }

private:
    int _defaultValueOnAwake = Field("_defaultValueOnAwake", NoState);
    int _state = NoState;
};

// The array shape: the element whose index is the state is on, all others are off. Missing parts are skipped.
template <class T>
class MultiSwitchWithArray : public BasicMultiSwitch {
protected:
    virtual void SetObject(const T& element, bool isOn, MultiSwitchAnimationMode animationMode) = 0;

    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override {
        if (oldValue == newValue) return;
        for (const bool isOn : {false, true})  // so an element that is listed twice ends up on
            for (int i = 0; i < std::ssize(_objects); ++i) {
                // What was switched may have set another state, which has been applied in full.
                if (State() != newValue) return;
                if ((i == newValue) == isOn && IsPresent(_objects[i])) SetObject(_objects[i], isOn, animationMode);
            }
    }

private:
    static bool IsPresent([[maybe_unused]] const T& element) {
        if constexpr (Fields::IsA<T, Ref>)
            return static_cast<bool>(element);
        else
            return true;
    }

    std::vector<T> _objects = Field("_objects");
};

}  // namespace Tessane
