/*
 * Fills the card of one day with its number, its rewards and the look of its state.
 */
#include "client/shop/daily/DailyRewardDisplay.h"

#include "client/shell/rewards/ItemSlot.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<DailyRewardDisplay> registered;

void DailyRewardDisplay::Setup(const DailyRewardSlot& slot) {
    // A trigger that an earlier OnClaim left unused must not start the clip on the newly filled
    // card.
    _animator->ResetTrigger("Collect");
    // The animator gets the enum's number: 0 claimed, 1 to claim today, 2 future. A new order of
    // SlotState would change what it plays.
    _animator->SetInteger("CollectedState", static_cast<int>(slot.State));
    _dayTextSetter->SetText(slot.DayNo);

    const ItemConfigs entries = slot.Reward->Reward.Get();
    for (const auto& entry : entries) entry->IsTaken = slot.State == DailyRewardSlot::SlotState::Claimed;
    _rewardSlots->RebuildSlots(static_cast<int>(entries.size()),
                               [&](ItemSlot& item, int index) { item.Setup(entries[index].get()); });
    // A single reward keeps its full size; two or more are drawn at the scale from the field.
    const float scale = entries.size() > 1 ? _scaleAmountForMultipleRewards : 1;
    _rewardsParent->Placement.Scale = {scale, scale};
    _stateSwitch->SetState(slot.State);
}

}  // namespace Velmora
