#include "client/battle/results/BattleSummaryDetails.h"

#include "client/battle/results/BattleRewards.h"
#include "engine/content/Registered.h"
#include "game/model/gifts/Gifts.h"

namespace Velmora {

static const Registered<BattleSummaryDetails> registered;

void BattleSummaryDetails::Setup(const Bridge::Gift* gift) {
    Bridge::GiftDetails::RewardList rows;
    if (gift && gift->Details.Present()) rows = gift->Details.GetAllOrDefaults();
    _rewards->RebuildSlots(static_cast<int>(rows.size()),
                           [&](BattleRewards& row, int index) { row.Setup(*rows[index]); });
}

}  // namespace Velmora
