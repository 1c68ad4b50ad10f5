#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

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
