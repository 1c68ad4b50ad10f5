#include "client/battle/line/AttackPointsSlot.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/GiftRewardSlot.h"
#include "client/tutorial/TutorialTag.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<AttackPointsSlot> registered{{"OnClickUse", &AttackPointsSlot::OnClickUse}};

namespace {

bool IsLocked(bool premium) {
    return premium && !GameServices::Data()->Player.SeasonPassData.IsPremiumActive(GameServices::GetCurrentTimestamp());
}

void Claim(const Bridge::SeasonPassTier& tier, bool premium) {
    if (IsLocked(premium)) return PanelsManager::Show(PanelType::SeasonPassBuyPanel);
    const Bridge::PlayerSeasonPassData& pass = GameServices::Data()->Player.SeasonPassData;
    if (pass.IsTaken(tier.No.Value, premium) || !pass.HasReached(tier.Points.Value)) return;
    GameServices::Game()->SeasonActions.ClaimSeasonPassRewards(premium ? 0 : tier.No.Value,
                                                               premium ? tier.No.Value : 0);
}

}  // namespace

void AttackPointsSlot::Setup(const Bridge::Gift& gift) {
    _seasonPassRewardSwitch->SetState(false);
    _isLocked->SetState(false);
    for (const auto& [type, amount] : gift.Amounts()) {
        if (!IsAttackPoints(type)) continue;
        _reward->Setup(type, amount);
        break;
    }
    if (_tutorialTag) _tutorialTag->SetupTag(std::to_string(gift.Id));
    _onUse = Late([this, id = gift.Id] {
        GameServices::Game()->GuildActions.CollectGift(
            id, Late([this] { Input::Current().ExpectMoreTapsOn(*Object().Parent()); }));
    });
}

void AttackPointsSlot::Setup(std::shared_ptr<const Bridge::SeasonPassTier> tier, bool premium) {
    _seasonPassRewardSwitch->SetState(true);
    _isLocked->SetState(IsLocked(premium));
    _reward->Setup(premium ? GiftType::SuperScore : GiftType::Score,
                   static_cast<std::int64_t>(tier->RewardsOf(premium).AttackPoints.Value));
    _onUse = Late([tier, premium] { Claim(*tier, premium); });
}

}  // namespace Velmora
