/*
 * Turns the enabling of an object, or a moment in a clip, into another call. The two components
 * that act on enabling do so at once when their delay is zero or less; otherwise they hand a late
 * call to a shared service, one counting frames and the other milliseconds.
 */
#include "client/shell/widgets/Relays.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"

namespace Velmora {

static const Registered<ExecuteOnEnable> registeredExecute;
static const Registered<HideWithDelay> registeredHide;
static const Registered<AnimatorEventHelper> registeredEvent{{"InvokeEvent", &AnimatorEventHelper::InvokeEvent}};
static const Registered<AnimatorMultiEventsHelper> registeredEvents{
    {"InvokeEvent", &AnimatorMultiEventsHelper::InvokeEvent}};

void ExecuteOnEnable::OnEnable() {
    if (_framesDelay <= 0)
        _action();
    else if (_action.IsSet())
        GameServices::CoroutineRunner()->ScheduleWithFrames(_framesDelay, Late([this] { _action(); }));
}

void HideWithDelay::OnEnable() {
    if (_delayMilliseconds <= 0)
        Hide();
    else
        Services::Core()->CallDelayer.TryToDelayCall(_delayMilliseconds, Late(&HideWithDelay::Hide));
}

void AnimatorMultiEventsHelper::InvokeEvent(const std::string& key) {
    // Goes through the whole list, so entries with the same key all fire, in list order, and an
    // unknown key does nothing.
    for (EventConfig& config : _events)
        if (config.Key == key) config.Event();
}

}  // namespace Velmora
