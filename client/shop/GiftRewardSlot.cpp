#include "client/shop/GiftRewardSlot.h"

#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

static const Registered<GiftRewardSlot> registered;

void GiftRewardSlot::Setup(GiftType giftType, std::int64_t amount) {
    Object().SetActive(giftType != GiftType::None && giftType != GiftType::XpProtect && amount > 0);
    _icon->SetState(giftType);
    const bool isLoss = giftType == GiftType::XpLost || giftType == GiftType::ShLost;
    _amount->SetText(isLoss && amount > 0 ? -amount : amount);
}

}  // namespace Velmora
