/*
 * Carries each raised event through the dispatcher to the main thread, where RiseInternal() hands
 * its data to the scene's listeners. The queued closure owns the event, so the data outlives the
 * raising call.
 */
#include "framework/core/events/EventsHub.h"

#include "engine/base/Names.h"
#include "engine/scene/Scene.h"
#include "framework/core/threading/Dispatcher.h"

#include <fmt/format.h>

namespace Tessane {

std::string IEventData::ToString() const { return FullNameOf(typeid(*this)); }

EventsHub::EventsHub(const ILogger& logger, Dispatcher& dispatcher)
    : _logger(logger.GetWrapper("EVENTS_HUB")), _dispatcher(dispatcher) {}

void EventsHub::Rise(AnyEvent event) {
    _dispatcher.TryExecuteOnMainThreadAsync([this, event = std::move(event)] { RiseInternal(event); });
}

void EventsHub::Rise(std::vector<AnyEvent> events) {
    if (events.empty()) return _logger.Warning("multiple events is null or empty");
    if (LoggingEnabled) _logger.Info(fmt::format("rising multiple events, count: {}", events.size()));
    for (AnyEvent& event : events) Rise(std::move(event));
}

void EventsHub::RiseInternal(const AnyEvent& event) const {
    // AnyEvent accepts a null shared pointer and leaves Data empty, so such an event is caught
    // only here.
    if (!event.Data) return _logger.Warning("neglecting null event");
    if (LoggingEnabled)
        _logger.Info(fmt::format("rising event: {}\n{}", ShortNameOf(event.Type),
                                 event.Text ? event.Text() : FullNameOf(event.Type)));
    Scene::Current().TellListeners(event.Type, event.Data.get());
}

}  // namespace Tessane
