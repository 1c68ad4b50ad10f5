#include "client/shell/rewards/RewardsPopup.h"

#include "client/shell/rewards/ItemSlot.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/lists/Slots.h"

namespace Velmora {

static const Registered<RewardsPopup> registered;

void RewardsPopup::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const Config& own = config.As<Config>();
    _label->SetText(own.Label);
    _onClose = own.OnClose;
    _rewards->RebuildSlots(static_cast<int>(own.Rewards.size()),
                           [&](ItemSlot& slot, int index) { slot.Setup(own.Rewards[index].get()); });
    _gains.Hold();
}

void RewardsPopup::Close() {
    if (!_gains.IsHolding()) _gains.Hold();
    const Vector2 middle;
    _gains.ReleaseFrom(middle);
    GamePanel::Close();
    _onClose();
}

}  // namespace Velmora
