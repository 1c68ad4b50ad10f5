#include "client/tutorial/TutorialManager.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<TutorialManager> registered;

void TutorialManager::OnWake() {
    Tessane::TutorialManager::OnWake();
    if (Services::Initialized()) Services::Core()->AddService(this);
    Listen<StopTutorialEventData>(&TutorialManager::StopTutorial);
}

void TutorialManager::StopTutorial() {
    if (IsStopping()) return;
    Tessane::TutorialManager::StopTutorial();
    if (!Services::Initialized()) return;
    auto& events = Services::Core()->EventsHub;
    events.Rise(CoverEnabledEventData{.Type = CoverType::All, .Color = {0, 0, 0, 0}});
    events.Rise(TutorialStoppedEventData{});
}

bool TutorialManager::ShouldBeHidden(int stepMin, int stepMax) const {
    return IsAnyTutorialActive() && (stepMin < 0 || CurrentStepIndex < stepMin) &&
           (stepMax < 0 || CurrentStepIndex > stepMax);
}

}  // namespace Velmora
