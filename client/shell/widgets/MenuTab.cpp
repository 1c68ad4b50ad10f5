#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

#include <algorithm>

namespace Velmora {
namespace {

// Popups without the bottom menu don't count.
PanelType FrontScreen(const PanelsManager& panels) {
    const std::vector<PanelType> stack = panels.BackStack();
    const auto front = std::find_if(stack.rbegin(), stack.rend(), [&](PanelType type) {
        const auto panel = panels.FindCurrentPanel(type);
        return panel && panel->Settings().ShowsBottomMenu;
    });
    return front == stack.rend() ? PanelType::None : *front;
}

// On a button of the bottom menu: its switch is on while a screen that belongs to it is in front.
class MenuTab : public Component {
    void OnEnable() override {
        const auto panels = GameServices::GetService<PanelsManager>();
        Listen(panels->PanelOpenedEvent, [this] { Refresh(); });
        Listen(panels->PanelClosedEvent, [this] { Refresh(); });
        Refresh();
    }

    void Refresh() {
        const PanelType front = FrontScreen(*GameServices::GetService<PanelsManager>());
        _isCurrent->SetState(std::ranges::find(_screens, front) != _screens.end());
    }

    std::vector<PanelType> _screens = Field("_screens");
    Ref<MultiSwitch> _isCurrent = Field("_isCurrent", SameObject);
};

const Registered<MenuTab> registered;

}  // namespace
}  // namespace Velmora
