#include "client/shop/offers/OfferParts.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemSlot.h"
#include "game/model/rewards/Offers.h"

namespace Velmora {

void CountDownTo(std::int64_t end, const Ref<GenericTimerBehaviour>& timer) {
    if (timer) timer->SetTimer(GameServices::GetCurrentTimestamp, end);
}

void ShowAmountIfAny(std::int64_t amount, TextSetter& text, MultiSwitch& isShown) {
    text.SetText(amount);
    isShown.SetState(amount > 0);
}

void ShowHelp(const Logic::Offer& offer, Qmark& mark) {
    const std::string tag = offer.Data ? offer.Data->QmarkTag.Value : "";
    mark.SetupTag(tag);
    mark.Object().SetActive(!tag.empty());
}

void ShowRewards(const Logic::Offer& offer, Slots& itemSlots) {
    const ItemConfigs rewards = offer.GetRewards();
    itemSlots.RebuildSlots(static_cast<int>(rewards.size()),
                           [&](ItemSlot& slot, int index) { slot.Setup(rewards[index].get()); });
}

}  // namespace Velmora
