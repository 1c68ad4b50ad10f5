/*
 * Shows the received rewards and holds back their gains in the top bar until Close lets them fly
 * in.
 */
#include "client/shell/rewards/RewardsPopup.h"

#include "client/shell/rewards/ShowItems.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/lists/Slots.h"

namespace Velmora {

static const Registered<RewardsPopup> registered;

void RewardsPopup::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const Config& own = config.As<Config>();
    _label->SetText(own.Label);
    _onClose = own.OnClose;
    ShowItems(*_rewards, own.Rewards);
    _gains.Hold();
}

void RewardsPopup::Close() {
    // OnDisable may have released the gains since Setup, so they are held again before the flight.
    if (!_gains.IsHolding()) _gains.Hold();
    const Vector2 middle;
    _gains.ReleaseFrom(middle);
    GamePanel::Close();
    _onClose();
}

}  // namespace Velmora
