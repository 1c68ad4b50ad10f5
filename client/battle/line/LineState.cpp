#include "client/battle/line/LineState.h"

#include "game/model/battle/Battle.h"

namespace Velmora {

LineState LineStateOf(const Bridge::Battle* battle, int lineIndex, std::int64_t now) {
    if (!battle) return LineState::Unknown;
    const Bridge::BattleActionsBase& rules = battle->Actions();
    if (rules.IsLineFinished(lineIndex, now))
        return lineIndex < battle->FinishedLinesCount.Value ? LineState::Finished : LineState::TimeIsUp;
    return rules.HasBegun(now) ? LineState::Open : LineState::Upcoming;
}

}  // namespace Velmora
