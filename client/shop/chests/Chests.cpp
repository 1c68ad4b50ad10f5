/*
 * Keeps a list of slots in step with the chests that the player can open now. OnEnable fills it at
 * once and listens to the catalogue of chests, the season and the player. Each slot also gets
 * UpdateChests as its callback, so the list is built again when a chest's time ends.
 */
#include "client/shop/chests/Chests.h"

#include "client/shell/GameServices.h"
#include "client/shop/chests/ChestSlot.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerChests.h"

namespace Velmora {

static const Registered<Chests> registered;

void Chests::UpdateChests() {
    const auto game = GameServices::Game();
    // While there is no game the list is empty, and the switch goes off.
    const auto chests = game ? game->PlayerChests().Get() : PlayerChests::ChestList();
    _slots->RebuildSlots(static_cast<int>(chests.size()),
                         [&](ChestSlot& slot, int index) { slot.Setup(*chests[index], Late(&Chests::UpdateChests)); });
    _switch->SetState(!chests.empty());
}

void Chests::OnEnable() {
    Listen<Bridge::StaticChests>(&Chests::UpdateChests);
    Listen<Bridge::Season>(&Chests::UpdateChests);
    Listen<Bridge::Player>(&Chests::UpdateChests);
    UpdateChests();
}

}  // namespace Velmora
