#include "client/battle/results/BattleRewards.h"

#include "engine/content/Registered.h"
#include "game/model/gifts/GiftDetails.h"

namespace Velmora {

static const Registered<BattleReward> registeredAmount;
static const Registered<BattleRewards> registered;

void BattleReward::Setup(std::int64_t amount, Kind type) {
    _switch->SetState(type);
    _amount->SetText(amount);
}

void BattleRewards::Setup(const Bridge::GiftDetailsReward& reward) {
    _name->Setup(reward.TypeTag());
    _name->SetText();
    _description->Setup(reward.DescriptionTag());
    _description->SetText();
    _description->Object().SetActive(!reward.DescriptionTag().empty());

    using Kind = BattleReward::Kind;
    std::vector<std::pair<std::int64_t, Kind>> amounts{{reward.Xp.Value, Kind::Experience},
                                                       {reward.Energy.Value, Kind::Energy},
                                                       {reward.SeasonPoints.Value, Kind::SeasonPoints}};
    std::erase_if(amounts, [](const auto& amount) { return amount.first <= 0; });
    _hasRewardsSwitch->SetState(!amounts.empty());
    _rewards->RebuildSlots(static_cast<int>(amounts.size()), [&](BattleReward& slot, int index) {
        slot.Setup(amounts[index].first, amounts[index].second);
    });
}

}  // namespace Velmora
