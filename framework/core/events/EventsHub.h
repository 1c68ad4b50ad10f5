// Notices about the game as a whole. An event is any struct:
//
//     Services::Core()->EventsHub.Rise(DiskIsFullEventData{});   // on any thread
//     Listen<DiskIsFullEventData>(&Banner::ShowDiskIsFull);      // in any component or service
#pragma once
#include "framework/core/log/ILogger.h"

#include <atomic>
#include <functional>
#include <memory>
#include <typeindex>

namespace Tessane {

class Dispatcher;

// Only events that are raised through a pointer to a base class derive from this.
class IEventData {
public:
    virtual ~IEventData() = default;
    virtual std::string ToString() const;  // the full name of its class
};

// An event of any type on its way to the listeners.
struct AnyEvent {
    AnyEvent(std::type_index type, std::shared_ptr<const void> data) : Type(type), Data(std::move(data)) {}

    template <class T>
    AnyEvent(std::shared_ptr<T> event) : Type(typeid(T)), Data(event) {
        if (!event) return;
        if constexpr (std::is_polymorphic_v<T>) {
            Type = typeid(*event);
            Data = {event, dynamic_cast<const void*>(event.get())};
        }
        if constexpr (requires { event->ToString(); }) Text = [object = event.get()] { return object->ToString(); };
    }

    std::type_index Type;
    std::shared_ptr<const void> Data;   // an object of exactly that type
    std::function<std::string()> Text;  // for the log; without it, the type's full name
};

// Delivers events on the main thread, in the dispatcher's next drain and never inside the raising call, to those who
// listen to exactly the event's type. What is raised after quit is dropped.
class EventsHub {
public:
    EventsHub(const ILogger& logger, Dispatcher& dispatcher);

    template <class T>
    requires(!std::is_convertible_v<T, AnyEvent> && !std::is_pointer_v<T>) void Rise(T event) {
        Rise(AnyEvent(std::make_shared<const T>(std::move(event))));
    }
    void Rise(AnyEvent event);  // a shared pointer, or {type, pointer}: the listeners get that very object
    void Rise(std::vector<AnyEvent> events);

    std::atomic<bool> LoggingEnabled = false;  // the log names each event

private:
    void RiseInternal(const AnyEvent& event) const;

    const LoggerWrapper _logger;
    Dispatcher& _dispatcher;
};

}  // namespace Tessane
