#include "client/shop/gifts/GiftsPanel.h"

#include "client/shell/GameServices.h"
#include "client/shop/gifts/AwardSlot.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/GiftsInventory.h"

namespace Velmora {

static const Registered<GiftsPanel> registered;

void GiftsPanel::Refresh() {
    const auto awards = GameServices::Game()->GiftsInventory().GetGiftsAndMessages();
    _noGiftsSwitch->SetState(awards.empty());

    const auto templateOf = [&](int index) {
        if (!dynamic_cast<const Bridge::PlayerMessage*>(awards[index].get())) return _giftSlot;
        if (_messageSlot) return _messageSlot;
        Services::Log().Warning("missing message slot for player message");
        return _giftSlot;
    };
    _giftsSlots->RebuildSlots(
        static_cast<int>(awards.size()), [&](AwardSlot& slot, int index) { slot.Setup(awards[index].get()); },
        templateOf);
}

void GiftsPanel::OnEnable() {
    Listen<Bridge::Gifts>(&GiftsPanel::Refresh);
    Listen<Bridge::PlayerMessages>(&GiftsPanel::Refresh);
    Listen<Bridge::PlayersInfo>(&GiftsPanel::Refresh);
    Refresh();
}

void GiftsPanel::OnDisable() {
    const auto data = GameServices::Data();
    const auto localData = GameServices::LocalData();
    if (const auto newest = data ? data->Gifts.GetNewestGift() : nullptr; newest && localData)
        localData->GiftsLastSeenTs.Set(newest->Timestamp.Value);
}

}  // namespace Velmora
