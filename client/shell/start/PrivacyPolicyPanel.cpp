/*
 * Records the player's consent, closes the panel and then tells whoever opened it.
 */
#include "client/shell/start/PrivacyPolicyPanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<PrivacyPolicyPanel> registered{{"Accepted", &PrivacyPolicyPanel::Accepted}};

void PrivacyPolicyPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _onAccepted = config.As<Config>().OnAccepted;
}

void PrivacyPolicyPanel::Accepted() {
    // Stored before the callback, so whatever continues there already finds the policy accepted.
    GameServices::LocalData()->PrivacyPolicyAccepted.Set(true);
    ForceClose();
    _onAccepted();
}

}  // namespace Velmora
