#include "client/battle/roll/RollRules.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"

namespace Velmora {

RollFinish FinishOf(RollSlotType first, RollSlotType second, RollSlotType third) {
    if (first != second) return RollFinish::Plain;
    return second == third ? RollFinish::Win : RollFinish::AlmostWin;
}

std::vector<RollSlotType> SymbolsOf(const Bridge::BattleMove& move) {
    std::vector<RollSlotType> symbols;
    for (const RollSlotType symbol : move.Slots) symbols.push_back(symbol);
    return symbols;
}

std::int64_t PlayerEnergy() {
    const auto data = GameServices::Data();
    return data ? data->Player.Energy.Value : 0;
}

PanelType CritScreenOf(std::int64_t battleId) {
    const auto battle = GameServices::Data()->BattleLog.GetBattle(battleId);
    return battle && battle->Type() == BattleType::BossEvent ? PanelType::BossEventCritAttack : PanelType::CritAttack;
}

std::set<PanelType> ScreensOf(const RollResultEventData& result) {
    std::set<PanelType> screens;
    if (result.RewardType == RollSlotType::Crit) {
        if (!result.BattleId) return {};  // without the crit's screen, none of a new level opens either
        screens.insert(CritScreenOf(*result.BattleId));
    }
    if (result.RewardType == RollSlotType::Gift) screens.insert(PanelType::GiftSend);
    if (result.WasLevelUp) screens.insert(PanelType::LevelUp);
    return screens;
}

}  // namespace Velmora
