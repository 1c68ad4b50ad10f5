#include "engine/scene/Owner.h"

#include "engine/scene/Scene.h"

namespace Engine {

std::shared_ptr<Activity> Owner::Begin(std::uint32_t stint) { return std::make_shared<Activity>(this, stint); }

void Owner::Start(Latest& latest, Routine routine, std::uint32_t stint) {
    const auto activity = Begin(stint);
    latest.Replace(activity);
    Scene::Current()._routines.Add(activity);
    activity->Start(std::move(routine));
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
