/*
 * Ties a roll's result to the server's keys and resets the flags that the server does not send.
 */
#include "game/model/battle/BattleMove.h"

#include "framework/ui/ITutorialState.h"

namespace Velmora::Bridge {

void CritResult::List(Members& members) {
    members("block", Blocked)("pl", OpponentId)("sc", Score)("sh", OpponentShieldsLeft)("xp", Xp)("xpkill", XpKill);
}

void BattleMove::List(Members& members) {
    members("slots", Slots)("type", Type)("val", Amount)("crit_result", CritResult);
}

void BattleMove::OnUpdate(Change) { WasLevelUp = ChangedGuildRankingPosition = false; }

void BattleMove::Clear() {
    // The base must be named, or the method would call itself without end.
    if (!IsAnyTutorialActive()) Entity::Clear();
}

}  // namespace Velmora::Bridge
