// What slots and popups show in the same way.
#pragma once
#include "client/shell/widgets/PanelButtons.h"
#include "client/shop/offers/OfferRules.h"
#include "client/shop/offers/StorePrice.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

void CountDownTo(std::int64_t end, const Ref<GenericTimerBehaviour>& timer);  // may be missing
void ShowAmountIfAny(std::int64_t amount, TextSetter& text, MultiSwitch& isShown);
void ShowHelp(const Logic::Offer& offer, Qmark& mark);  // hidden for an offer without a help text
void ShowRewards(const Logic::Offer& offer, Slots& itemSlots);

}  // namespace Velmora
