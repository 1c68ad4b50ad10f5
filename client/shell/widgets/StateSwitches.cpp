/*
 * Sets switches from events. One component follows the opening and closing of a type of panel and
 * takes the state straight from the event. The other follows the tutorial and works its state out
 * afresh from the manager, at each event and on enabling.
 */
#include "client/shell/widgets/StateSwitches.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<PanelOpenedListener> registeredListener;
static const Registered<TutorialEnabledSwitch> registeredSwitch;

void PanelOpenedListener::OnWake() {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    // Without the manager the switch is left as it is.
    if (!panels) return;
    const auto switchTo = [this](bool isOpen) {
        return [this, isOpen](Tessane::GamePanel<PanelType, GamePanelSettings>& panel) {
            if (panel.Type() == _type) _switch->SetState(isOpen);
        };
    };
    Listen(panels->PanelOpenedEvent, switchTo(true));
    Listen(panels->PanelClosedEvent, switchTo(false));
}

void TutorialEnabledSwitch::OnEnable() {
    Listen<TutorialStepChangedDataSet>(&TutorialEnabledSwitch::Refresh);
    Listen<TutorialStoppedEventData>(&TutorialEnabledSwitch::Refresh);
    Refresh();
}

void TutorialEnabledSwitch::Refresh() {
    const auto tutorials = GameServices::TryGetService<TutorialManager>();
    // A negative bound isn't checked, and given bounds must both hold. With min 5 and max 2 the
    // switch is on at steps 3 and 4; with min 5 alone, at each step below 5. Without a manager it
    // is off.
    _switch->SetState(tutorials && tutorials->IsAnyTutorialActive() &&
                      (_tutorialStepMin < 0 || tutorials->CurrentStepIndex < _tutorialStepMin) &&
                      (_tutorialStepMax < 0 || tutorials->CurrentStepIndex > _tutorialStepMax));
}

}  // namespace Velmora
