// One integer, the state, drives the look of an element. A screen sets it; the template says what each state looks
// like:
//
//     Ref<MultiSwitch> _resultSwitch = Field("_resultSwitch");
//     _resultSwitch->SetState(battle.IsWon);
//
//     { "name": "Result", "MultiSwitchGameObjectActive": { "_objects": ["Lost", "Won"] }, "children": [...] }
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {

enum class MultiSwitchAnimationMode { Default = 0, ForceInstant = 1 };

// All that a screen needs to know of a switch. It may be set while its element is switched off, also before it has
// woken. Missing targets are skipped silently.
class MultiSwitch : public Component {
public:
    static constexpr int NoState = -1;

    virtual int State() const { return NoState; }

    virtual void SetState(int /*value*/, MultiSwitchAnimationMode) {}
    void SetState(int value) { SetState(value, MultiSwitchAnimationMode::Default); }
    template <class T>  // false is 0 and true is 1; an enumerator is its number
    requires std::is_integral_v<T> || std::is_enum_v<T>
    void SetState(T value, MultiSwitchAnimationMode animationMode = MultiSwitchAnimationMode::Default) {
        SetState(static_cast<int>(value), animationMode);
    }

    void DEBUG_IncrementState() { LogAndSetState(State() + 1); }
    void DEBUG_DecrementState() { LogAndSetState(State() - 1); }

protected:
    void ApplyDefault(int defaultValue);  // for waking: a state that was set before wins

private:
    void LogAndSetState(int value);
};

}  // namespace Tessane
