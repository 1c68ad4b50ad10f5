/*
 * Starts routines and listeners in an owner's name and ends them with it. Begin stamps each
 * Activity with a stint: 0 lasts as long as the owner, any other number only while it equals
 * _stint. Ending is a change of state first, a new stint or the end of life, and then a sweep over
 * _routines that destroys the frames no longer live.
 */
#include "engine/scene/Owner.h"

#include "engine/scene/Scene.h"

namespace Engine {

Owner::~Owner() { EndLifeAndRoutines(); }

std::shared_ptr<Activity> Owner::Begin(std::uint32_t stint) { return std::make_shared<Activity>(this, stint); }

void Owner::Start(Latest& latest, Routine routine, std::uint32_t stint, FirstStep firstStep) {
    const auto activity = Begin(stint);
    activity->_isHeldBack = firstStep == FirstStep::HeldBack;
    latest.Replace(activity);
    // The scene's list keeps the activity alive, so the caller may drop its handle, as the first
    // Run does.
    Scene::Current()._routines.Add(activity);
    activity->Start(std::move(routine));
}

void Owner::ReleaseHeldRoutines() {
    for (const auto& known : std::vector(_routines))  // a copy: they may start others
        if (const auto routine = known.lock(); routine && routine->_isHeldBack && routine->IsBy(*this)) {
            routine->_isHeldBack = false;
            routine->GoOnIfReady();
        }
}

void Owner::Watch(Activity& routine) {
    // A routine that awaits several members of this owner is listed once.
    std::erase_if(_routines, [&](const auto& known) { return known.expired() || known.lock().get() == &routine; });
    _routines.push_back(routine.weak_from_this());
}

void Owner::EndStint() {
    // A routine begun in stint 1 is dead once this says 2; one with stint 0 doesn't notice.
    ++_stint;
    DropEndedRoutines();
}

void Owner::EndLifeAndRoutines() {
    EndLife();
    DropEndedRoutines();
}

void Owner::DropEndedRoutines() {
    for (const auto& known : std::vector(_routines))  // a copy: what ends may start others
        if (const auto routine = known.lock()) routine->DropEndedCallsUnlessInStep();
}

void Owner::Run(Routine routine) {
    Latest unnamed;
    Run(unnamed, std::move(routine));
}

void Owner::Run(Latest& latest, Routine routine) { Start(latest, std::move(routine), _stintOfOnEnable); }

Latest Owner::RunWhileActive(Owner& owner, Routine routine) {
    Latest handle;
    owner.Start(handle, std::move(routine), owner._stint);
    return handle;
}

bool Owner::ListenToType(std::type_index type, MethodId method, std::function<void(const void*)> call) {
    return Scene::Current()._listeners[type].Subscribe(*this, method,
                                                       LateCall{Begin(_stintOfOnEnable), std::move(call)});
}

void Owner::StopListeningToType(std::type_index type, MethodId method) {
    Scene::Current()._listeners[type].Unsubscribe(*this, method);
}

}  // namespace Engine
