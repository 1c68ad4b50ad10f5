#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {
namespace {

// Holds a switch on while a tutorial runs: before the step "_tutorialStepMin" and after "_tutorialStepMax", where these
// are given.
class TutorialEnabledSwitch : public Component {
    void OnEnable() override {
        Listen<TutorialStepChangedDataSet>(&TutorialEnabledSwitch::Refresh);
        Listen<TutorialStoppedEventData>(&TutorialEnabledSwitch::Refresh);
        Refresh();
    }

    void Refresh() {
        const auto tutorials = GameServices::TryGetService<TutorialManager>();
        _switch->SetState(tutorials && tutorials->ShouldBeHidden(_tutorialStepMin, _tutorialStepMax));
    }

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
    int _tutorialStepMin = Field("_tutorialStepMin", -1);
    int _tutorialStepMax = Field("_tutorialStepMax", -1);
};

const Registered<TutorialEnabledSwitch> registered;

}  // namespace
}  // namespace Velmora
