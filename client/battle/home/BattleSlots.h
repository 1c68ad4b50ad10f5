#pragma once
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"
#include "game/model/battle/BattleLog.h"

namespace Velmora {

// A list with one slot for each battle.
class BattleSlots : public SlotsWithDifferentTemplates {
public:
    void Setup(const BattleList& battles, const Callback<>& onTimerEnded);  // told when a tournament battle begins

private:
    Template _battleSlot = Field("_battleSlot"), _tournamentBattleSlot = Field("_tournamentBattleSlot");
};

}  // namespace Velmora
