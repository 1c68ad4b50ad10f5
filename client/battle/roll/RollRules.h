// What button, dice and presenters have to agree on about a roll.
#pragma once
#include "client/battle/BattleEvents.h"
#include "client/shell/panels/PanelType.h"

#include <set>

namespace Velmora {

constexpr int DiceCount = 3;

// How the dice come to rest. The numbers are the "amountOfTypesRolled" of their clips.
enum class RollFinish { Win = 1, AlmostWin = 2, Plain = 3 };
RollFinish FinishOf(RollSlotType first, RollSlotType second, RollSlotType third);

std::vector<RollSlotType> SymbolsOf(const Bridge::BattleMove& move);
std::int64_t PlayerEnergy();  // 0 while it is not known

PanelType CritScreenOf(std::int64_t battleId);
std::set<PanelType> ScreensOf(const RollResultEventData& result);  // all that it opens, sooner or later

}  // namespace Velmora
