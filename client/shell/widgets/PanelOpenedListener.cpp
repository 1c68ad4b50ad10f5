/*
 * Keeps a switch in step with one type of panel, by listening to the panels manager from waking
 * on. Both listeners come from one lambda and differ just in the state they set.
 */
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {
namespace {

// Turns a switch on when a screen opens, and off when it closes.
class PanelOpenedListener : public Component {
    void OnWake() override {
        const auto panels = GameServices::TryGetService<PanelsManager>();
        // Without the manager nothing is listened to, and the switch stays as it is.
        if (!panels) return;
        const auto switchTo = [this](bool isOpen) {
            return [this, isOpen](const PanelsManager::Panel& panel) {
                if (panel.Type() == _type) _switch->SetState(isOpen);
            };
        };
        // The switch isn't set on waking; it changes with the first event for its type.
        Listen(panels->PanelOpenedEvent, switchTo(true));
        Listen(panels->PanelClosedEvent, switchTo(false));
    }

    PanelType _type = Field("_type");
    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

const Registered<PanelOpenedListener> registered;

}  // namespace
}  // namespace Velmora
