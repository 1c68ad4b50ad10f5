// Switches that hand their state on to other switches: each call, also one with a repeated state.
#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

class MultiSwitchForwarder : public MultiSwitch {
public:
    int State() const override { return _state; }
    void SetState(int value, MultiSwitchAnimationMode animationMode) override;
    using MultiSwitch::SetState;

protected:
    explicit MultiSwitchForwarder(int state) : _state(state) {}

private:
    std::vector<Ref<MultiSwitch>> _switches = Field("_switches");
    int _state;
};

// When it wakes without a state, it takes the template's default.
class MultiSwitchBroadcast : public MultiSwitchForwarder {
public:
    MultiSwitchBroadcast() : MultiSwitchForwarder(NoState) {}

private:
    void OnWake() override { ApplyDefault(_defaultValueOnAwake); }

    int _defaultValueOnAwake = Field("_defaultValueOnAwake", NoState);
};

// When it wakes it takes the platform's state, whatever was set before.
class MultiSwitchPlatformBroadcast : public MultiSwitchForwarder {
public:
    MultiSwitchPlatformBroadcast() : MultiSwitchForwarder(PlatformState()) {}

    static int PlatformState();  // the number of DeviceInfo::Platform, less one

private:
    void OnWake() override { SetState(PlatformState()); }
};

}  // namespace Tessane
