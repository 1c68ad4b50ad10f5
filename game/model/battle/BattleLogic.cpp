/*
 * Decides where attack points are offered by walking the active battles from the earliest start.
 */
#include "game/model/battle/BattleLogic.h"

#include "game/model/Root.h"

namespace Velmora {

bool BattleLogic::ShowAttackPoints(std::int64_t battleId, int lineIndex) const {
    if (battleId < 0) return true;
    const std::int64_t now = _data.ServerTimestamp.Present() ? _data.ServerTimestamp.GetCurrentTimestamp() : 0;
    for (const std::int64_t id : _data.BattleLog.GetBattlesOrderToUseAttackPoints(_data.Player.GuildId.Value, now)) {
        const auto* rules = _data.BattleLog.GetBattle(id)->GetActions<Bridge::GuildBattleActions>();
        const int ownLine = rules->LineOwnerIndex(_data.Player.Id.Value);
        // The first battle with an unfinished own line settles the answer, even if it is no. A
        // later battle gets its turn only once the earlier lines are finished.
        if (!rules->IsLineFinished(ownLine, now)) return id == battleId && ownLine == lineIndex;
    }
    return false;
}

}  // namespace Velmora
