#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Runs an action each time it is enabled. A delayed one comes even when it has been disabled meanwhile.
class ExecuteOnEnable : public Component {
public:
    void Setup(Callback<> action) { _action = std::move(action); }

protected:
    void OnEnable() override;

private:
    int _framesDelay = Field("_framesDelay");
    Callback<> _action;
};

// Switches its object off, some real time after it was enabled.
class HideWithDelay : public Component {
protected:
    void OnEnable() override;

private:
    void Hide() { Object().SetActive(false); }

    int _delayMilliseconds = Field("_delayMilliseconds");
};

// Passes a moment of a clip on to whatever the template has wired.
class AnimatorEventHelper : public Component {
public:
    void InvokeEvent() { _event(); }

private:
    Event<> _event = Field("_event");
};

// The same for several moments, told apart by a key.
class AnimatorMultiEventsHelper : public Component {
public:
    struct EventConfig {
        std::string Key = Field("Key");
        Engine::Event<> Event = Field("Event");
    };
    void InvokeEvent(const std::string& key);

private:
    std::vector<EventConfig> _events = Field("_events");
};

}  // namespace Velmora
