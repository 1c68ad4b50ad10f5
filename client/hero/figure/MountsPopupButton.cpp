// Only templates name this class.
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {
namespace {

// Opens Kestrow's list of mounts. Its switch tells whether the player has any.
class MountsPopupButton : public Component {
public:
    // Does nothing while there is no PanelsManager.
    void OpenMountsPopup() {
        if (const auto panels = GameServices::TryGetService<PanelsManager>())
            panels->ShowPanel(PanelType::ChooseMountPopup);
    }

private:
    void OnEnable() override {
        // Listening brings later changes only, so the present inventory is read once below.
        Listen<Bridge::SkinsInventory>(&MountsPopupButton::Refresh);
        Refresh();
    }
    void Refresh() {
        const auto game = GameServices::TryGetService<Gameplay>();
        // Without a running Gameplay the switch is off, and the player's data is not asked for.
        // Otherwise it is on as soon as one mount fits the player's gender.
        _activeSwitch->SetState(
            game && !game->PlayerInventory()
                         .GetSkins(SkinType::Mount, /*disableStacking=*/true, GameServices::Data()->Player.Gender())
                         .empty());
    }

    Ref<MultiSwitch> _activeSwitch = Field("_activeSwitch");
};

// Templates reach the method by this text, so renaming it would cut them off.
const Registered<MountsPopupButton> registered{{"OpenMountsPopup", &MountsPopupButton::OpenMountsPopup}};

}  // namespace
}  // namespace Velmora
