#include "client/battle/line/AttackPointsTooltip.h"

#include "client/battle/line/AttackPointsSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleLogic.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<AttackPointsTooltip> registered{{"UseAttackPoints", &AttackPointsTooltip::UseAttackPoints}};

namespace {

struct PassReward {
    std::shared_ptr<const Bridge::SeasonPassTier> Tier;
    bool IsPremium = false;
};

// Also those of the premium track, whether the player has that pass or not.
std::vector<PassReward> WaitingPassRewards(const Bridge::Root& data) {
    std::vector<PassReward> rewards;
    const Bridge::PlayerSeasonPassData& pass = data.Player.SeasonPassData;
    if (!pass.Present()) return rewards;
    for (const auto& tier : data.StaticSeasonPass.Get(data.Season.No.Value)) {
        if (!tier || !pass.HasReached(tier->Points.Value)) continue;
        for (const bool isPremium : {false, true})
            if (tier->RewardsOf(isPremium).AttackPoints.Value > 0 && !pass.IsTaken(tier->No.Value, isPremium))
                rewards.push_back({tier, isPremium});
    }
    return rewards;
}

}  // namespace

void AttackPointsTooltip::Setup(std::int64_t battleId, int lineIndex, bool myLine) {
    if (battleId != _battleId || lineIndex != _lineIndex) SetVisible(false);
    _battleId = battleId;
    _lineIndex = lineIndex;
    _myLine = myLine;
    Refresh();
}

void AttackPointsTooltip::UseAttackPoints() {
    if (_myLine || Visible())
        SetVisible(!Visible());
    else
        ErrorNotifier::ShowAlert("I_CANT_USE_GIFT_AT_NOT_MY_LINE");
}

void AttackPointsTooltip::Refresh() {
    if (!GameServices::Game()->BattleLogic().ShowAttackPoints(_battleId, _lineIndex))
        return _buttonSwitch->SetState(false);

    const Bridge::Root& data = *GameServices::Data();
    auto gifts = data.Gifts.GetGifts();
    std::erase_if(gifts, [](const auto& gift) { return !gift->HasAttackPoints(); });
    // In a training, which the server does not know, they would be lost.
    const std::vector<PassReward> rewards = _battleId > 0 ? WaitingPassRewards(data) : std::vector<PassReward>();

    _gifts->RebuildSlots(static_cast<int>(gifts.size()),
                         [&](AttackPointsSlot& slot, int index) { slot.Setup(*gifts[index]); });
    _seasonPass->RebuildSlots(static_cast<int>(rewards.size()), [&](AttackPointsSlot& slot, int index) {
        slot.Setup(rewards[index].Tier, rewards[index].IsPremium);
    });
    _noGifts->SetState(gifts.empty());
    _noRewards->SetState(rewards.empty());
    _size->SetState(std::min(3, static_cast<int>(std::max(gifts.size(), rewards.size()))));
    const bool isOffered = !gifts.empty() || !rewards.empty();
    if (!isOffered) SetVisible(false);  // or the next gift would open the list by itself
    _buttonSwitch->SetState(isOffered);
}

void AttackPointsTooltip::OnEnable() {
    Listen<Bridge::Gifts>(&AttackPointsTooltip::Refresh);
    Listen<Bridge::Player>(&AttackPointsTooltip::Refresh);
    Listen<Bridge::Season>(&AttackPointsTooltip::Refresh);
}

}  // namespace Velmora
