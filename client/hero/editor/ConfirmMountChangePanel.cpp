/*
 * Shows the mount in use beside the chosen one, and runs the caller's action if the player agrees.
 * Setup keeps the action from the config, and only Activate calls it, so closing the panel in
 * another way changes nothing here.
 */
#include "client/hero/editor/ConfirmMountChangePanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<ConfirmMountChangePanel> registered{{"Activate", &ConfirmMountChangePanel::Activate}};

void ConfirmMountChangePanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config& own = config.As<Config>();
    const auto data = GameServices::Data();
    _changeMountAction = own.ChangeMountAction;
    // Both mounts are looked up by id in the static skins, and only the current one is marked as
    // active.
    _activeMount->Setup(data->StaticSkins.Get(data->Player.Mount.Id.Value), {.IsActive = true});
    _newMount->Setup(data->StaticSkins.Get(own.ChosenMount.Id.Value), {});
}

void ConfirmMountChangePanel::Activate() {
    _changeMountAction();
    Close();
}

}  // namespace Velmora
