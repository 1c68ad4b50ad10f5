#include "client/shell/rewards/RewardsPopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemSlot.h"
#include "client/shell/stats/StatEvents.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<RewardsPopup> registered;

const Bridge::Player* FindPlayer() {
    const auto data = GameServices::Data();
    return data && data->Player.Present() ? &data->Player : nullptr;
}

}  // namespace

void RewardsPopup::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const Config& own = config.As<Config>();
    _label->SetText(own.Label);
    _onClose = own.OnClose;
    _rewards->RebuildSlots(static_cast<int>(own.Rewards.size()),
                           [&](ItemSlot& slot, int index) { slot.Setup(own.Rewards[index].get()); });
    _updateNumber = 0;
    DelayRewards();
}

void RewardsPopup::Close() {
    if (FindPlayer()) {
        if (_updateNumber == 0) DelayRewards();
        const Vector2 middle;
        GameServices::Rise(EnergyUpdateExecute(_updateNumber, middle, /*animateCurrency=*/true));
        GameServices::Rise(XpUpdateExecute(_updateNumber, middle, /*animateCurrency=*/true));
        GameServices::Rise(GemsUpdateExecute(_updateNumber, middle));
    }
    GamePanel::Close();
    _onClose();
}

void RewardsPopup::DelayRewards() {
    const Bridge::Player* player = FindPlayer();
    if (!player) return;
    _updateNumber = player->UpdateNumber();
    GameServices::Rise(EnergyUpdateDelay(_updateNumber));
    GameServices::Rise(XpUpdateDelay(_updateNumber));
    GameServices::Rise(GemsUpdateDelay(_updateNumber));
}

}  // namespace Velmora
