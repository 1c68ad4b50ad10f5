#pragma once
#include "client/season/league/ScheduledBattleSlot.h"
#include "game/model/battle/TournamentBattles.h"

namespace Velmora {

// One battle of the bracket. It also tells who has won, and whether it is the final or the one for third place.
class ScheduledTournamentBattleSlot : public ScheduledBattleSlot {
public:
    void Setup(const Bridge::ScheduledTournamentBattle& battle);

private:
    enum class Result { Open, FirstWon, SecondWon };  // a draw counts for the second

    PanelType PreviewType() const override { return PanelType::TournamentBattlePreview; }

    Ref<MultiSwitch> _resultSwitch = Field("_resultSwitch"), _battleType = Field("_battleType");
};

}  // namespace Velmora
