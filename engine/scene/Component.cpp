#include "engine/scene/Component.h"

#include "engine/base/Console.h"
#include "engine/scene/Scene.h"

namespace Engine {

Component::Component() : _object(Fields::ObjectBeingFilled()) { assert(_object); }

std::string Component::Describe() const { return _object->Path(); }

void Component::LogException() const { Console::Exception(std::current_exception(), Describe()); }

void Component::SetEnabled(bool enabled) {
    _isSwitchedOn = enabled;
    if (_isEnabled || _object->_isActiveInHierarchy) Refresh();
}

void Component::RunUntilDisabled(Routine routine) {
    Latest unnamed;
    RunUntilDisabled(unnamed, std::move(routine));
}

void Component::RunUntilDisabled(Latest& latest, Routine routine) {
    Start(latest, std::move(routine), _stint, _isEnabled ? FirstStep::AtOnce : FirstStep::HeldBack);
}

bool Component::ShouldBeEnabled() const { return _isSwitchedOn && !_isDying && _object->_isActiveInHierarchy; }

// Each notice may switch or destroy anything, so the state is asked anew after each.
void Component::Refresh() {
    if (_object->_isActiveInHierarchy && !_hasWoken && !_isDying) {
        _hasWoken = true;
        Guard([this] { OnWake(); });
    }
    if (_isEnabled && !ShouldBeEnabled()) Scene::Current().TellBeforeDisable(*this);

    const bool isEnabled = ShouldBeEnabled();
    const bool wasEnabled = std::exchange(_isEnabled, isEnabled);
    if (!isEnabled && (wasEnabled || !_object->_isActiveInHierarchy)) EndStint();
    if (isEnabled == wasEnabled) return;
    Guard([=, this] {
        const Temporarily starting(_stintOfOnEnable, isEnabled ? _stint : 0);
        isEnabled ? OnEnable() : OnDisable();
    });
    if (_isEnabled) ReleaseHeldRoutines();
}

void Component::TellOfDestruction() {
    if (std::exchange(_isDying, true)) return;
    Refresh();
    if (_hasWoken) Guard([this] { OnDestroy(); });
}

void Component::DestroyComponent() {
    if (_isDying) return;
    TellOfDestruction();
    EndLifeAndRoutines();
    auto& components = _object->_components;
    const auto place = std::ranges::find(components, this, &std::unique_ptr<Component>::get);
    Scene::Current()._destroyedComponents.push_back(std::move(*place));
    components.erase(place);
}

}  // namespace Engine
