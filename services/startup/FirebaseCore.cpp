/*
 * Runs the dependency check of the back-end and turns its answer into a ready state. Actions
 * handed in earlier wait in a list until then, and a failed check leaves them there for the next
 * attempt.
 */
#include "services/startup/FirebaseCore.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

void FirebaseCore::Create() { Services::Core()->KeepService(std::make_unique<FirebaseCore>()); }

void FirebaseCore::Initialize() {
    if (std::exchange(_isInitializing, true)) return;
    _logger.Info("initializing Firebase");
    Backend.CheckAndFixDependencies(Late(&FirebaseCore::OnDependenciesChecked));
}

void FirebaseCore::ExecuteWhenInitialized(Callback<> action) {
    if (_isInitialized) return action();
    _executeOnInitialize.push_back(std::move(action));
}

void FirebaseCore::OnDependenciesChecked(DependencyStatus status) {
    _isInitializing = false;
    _isInitialized = status == DependencyStatus::Available;
    if (!_isInitialized) return _logger.Error("Firebase initialization fails: " + NameOf(status));
    _logger.Info("initialization success");
    // The list is emptied before the first action runs, so a later successful check does not run
    // them twice.
    for (const Callback<>& action : std::exchange(_executeOnInitialize, {})) action();
}

}  // namespace Tessane
