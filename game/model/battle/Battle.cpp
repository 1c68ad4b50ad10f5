/*
 * Reads a battle from its document and keeps the rules object that fits its type. Actions() makes
 * that object on the first call and returns the same one until OnUpdate or SetType drops it, since
 * both its class and its cached sums depend on what the battle held at that time.
 */
#include "game/model/battle/Battle.h"

#include <algorithm>

namespace Velmora::Bridge {
namespace {

std::unique_ptr<BattleActionsBase> MakeActions(const Battle& battle) {
    switch (battle.Type()) {
        case BattleType::BossEvent: return std::make_unique<BossEventActions>(battle);
        case BattleType::Tournament: return std::make_unique<TournamentActions>(battle);
        default: return std::make_unique<GuildBattleActions>(battle);
    }
}

}  // namespace

void Battle::List(Members& members) {
    members("typ", _type)("guild1", Guild1Id)("guild2", Guild2Id)("linesec", LineDurationSec)("linescnt", LinesCount);
    members("r1", TotalScore1)("r2", TotalScore2)("finline", FinishedLinesCount)("sday", SeasonDay);
    members("sum1", ScoreSum1)("sum2", ScoreSum2)("livets", LiveTimestamp)("fighters", Lines)("critrel", CritAttack);
    members("endts", EndTimestamp)("eid", EventId)("msgidx", MessageId);
}

void Battle::OnUpdate(Change change) {
    _actions.Made = nullptr;
    const auto carried = std::ranges::count_if(Lines, [&](const auto& line) { return line.Value->CameWith(*this); });
    // With a LinesCount of 5, an update that carries all 5 lines sets the flag, one that carries 2
    // leaves it as it was, and one that carries none clears it.
    if (change != Change::Updated || carried == 0)
        WasFullUpdate = false;
    else if (carried == LinesCount.Value)
        WasFullUpdate = true;
}

BattleType Battle::Type() const {
    // Text other than "event" and "tournament", unset text included, counts as a guild battle, so
    // there are rules for whatever arrives.
    if (_type.Value == "event") return BattleType::BossEvent;
    return _type.Value == "tournament" ? BattleType::Tournament : BattleType::Battle;
}

void Battle::SetType(const Battle& other) {
    // If the other battle has no type yet, this one keeps its own.
    if (other._type.Present()) _type.Set(other._type.Value);
    _actions.Made = nullptr;
}

const BattleActionsBase& Battle::Actions() const {
    if (!_actions.Made) _actions.Made = MakeActions(*this);
    return *_actions.Made;
}

}  // namespace Velmora::Bridge
