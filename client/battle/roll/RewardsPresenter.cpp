#include "client/battle/roll/RewardsPresenter.h"

#include "client/battle/line/BattleBasePanel.h"
#include "client/battle/roll/CritAttackPanelBase.h"
#include "client/battle/roll/RollRules.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

namespace {

using GameServices::Rise;

const Registered<RewardsPresenter> registered{{"OnRollResult", &RewardsPresenter::OnRollResult}};

void ThrowCoins(MultiSwitch& coins, std::ptrdiff_t count) {
    if (count == 0) return;
    coins.SetState(0);  // so that the same number flies again
    coins.SetState(count);
}

}  // namespace

void RewardsPresenter::OnRollResult(const std::optional<RollResultEventData>& result) {
    Services::Log().Info("presenting events");
    if (!result) return Show(RollSlotType::None, 0);

    const RollSlotType shown = ShownTypeOf(*result);
    Show(shown, result->Value);
    ThrowCoins(*_smallCoins, std::ranges::count(result->Slots, RollSlotType::Xp));
    ThrowCoins(*_bigCoins, std::ranges::count(result->Slots, RollSlotType::BigXp));

    const int update = result->UpdateNumber;
    const Vector2 start = _animationStartPosition->WorldPosition();
    if (!result->WasLevelUp) Rise(EnergyUpdateExecute(update, start, /*animateCurrency=*/true));
    Rise(ShieldsUpdateExecute(update, start));
    if (shown == RollSlotType::Gift) return PanelsManager::ShowWithoutFail(PanelType::GiftSend);
    if (shown == RollSlotType::Crit) {
        const bool hasScreen = _crit && _crit->UpdateNumber == update;
        if (!result->BattleId || hasScreen) return;
        _crit = result;
        return OpenCritScreen();
    }
    Rise(XpUpdateExecute(update, start, /*animateCurrency=*/false));
    Rise(LevelUpdateExecute(update, start));
    Rise(ScoreUpdateExecute(update, start));
}

RollSlotType RewardsPresenter::ShownTypeOf(const RollResultEventData& result) const {
    const bool isLessThanBig = _strictBigXpRecognision && result.RewardType == RollSlotType::BigXp &&
                               std::ranges::count(result.Slots, RollSlotType::BigXp) != DiceCount;
    return isLessThanBig ? RollSlotType::Xp : result.RewardType;
}

void RewardsPresenter::OpenCritScreen() {
    const RollResultEventData& result = *_crit;
    const std::int64_t score = result.CritResult ? result.CritResult->Score.Value : 0;
    PanelsManager::ShowWithoutFail(CritScreenOf(*result.BattleId),
                                   CritAttackConfig{.CritResult = result.CritResult,
                                                    .WasLevelUp = result.WasLevelUp,
                                                    .UpdateNumber = result.UpdateNumber,
                                                    .BattleId = result.BattleId,
                                                    .LineNo = result.LineNo,
                                                    .OpponentName = result.OpponentName,
                                                    .OnClose = Late([this, score] { ShowCritResult(score); })});
}

void RewardsPresenter::ShowCritResult(std::int64_t amount) {
    _crit.reset();
    if (Object().IsActiveInHierarchy() && amount > 0) Show(RollSlotType::Attack, amount);
}

void RewardsPresenter::Show(RollSlotType symbol, std::int64_t amount) {
    _slots->SetState(symbol);
    for (const Ref<TextSetter>& label : _amounts) label->SetText(amount);
}

void RewardsPresenter::OnEnable() {
    if (!_crit) return;
    const Bridge::BattleMove& move = GameServices::Data()->BattleMove;
    if (_crit->UpdateNumber != move.UpdateNumber()) return _crit.reset();  // it is replaced
    const auto screen = Object().GetAbove<BattleBasePanel>();
    if (screen->BattleId != _crit->BattleId || screen->LineIndex != _crit->LineNo) return;
    _crit->WasLevelUp = move.WasLevelUp;  // false once the level is collected
    if (!PanelsManager::GetShowedPanel(CritScreenOf(*_crit->BattleId))) OpenCritScreen();
}

void RewardsPresenter::OnDisable() {
    _slots->SetState(RollSlotType::None);
    _smallCoins->SetState(0);
    _bigCoins->SetState(0);
}

}  // namespace Velmora
