/*
 * Maps scheduled league battles, tournament battles and boss events to the names under which they
 * arrive, and answers lookups over the bracket and the events. A tournament battle lists its own
 * members and then those of its base, so both come from one record. The lookups test the entries
 * anew on each call; no index has to be kept in step with updates.
 */
#include "framework/core/time/TimeUtils.h"
#include "game/model/battle/BossEvents.h"
#include "game/model/battle/ScheduledBattle.h"
#include "game/model/battle/TournamentBattles.h"

namespace Velmora::Bridge {

void ScheduledBattle::List(Members& members) {
    members("b", BattleId)("g1", GuildId1)("g2", GuildId2)("r1", Score1)("r2", Score2)("ts", StartTimestamp);
}

std::chrono::local_seconds ScheduledBattle::GetStartDate() const {
    return TimeUtils::TimestampToDateTime(StartTimestamp.Value);
}

void ScheduledTournamentBattle::List(Members& members) {
    members("s", Stage)("t", _type)("endTs", EndTimestamp);
    ScheduledBattle::List(members);
}

// An empty letter means that no type has come. Any letter other than "f" and "t" counts as a
// normal battle, so "x" gives Normal, not None.
TournamentBattleType ScheduledTournamentBattle::GetType(std::string_view letter) {
    if (letter.empty()) return TournamentBattleType::None;
    if (letter == "f") return TournamentBattleType::Final;
    return letter == "t" ? TournamentBattleType::For3rd : TournamentBattleType::Normal;
}

std::shared_ptr<const ScheduledTournamentBattle> TournamentBattles::GetByBattleId(std::int64_t id) const {
    return FindIf([&](const ScheduledTournamentBattle& battle) { return battle.BattleId.Value == id; });
}

std::vector<std::shared_ptr<const ScheduledTournamentBattle>> TournamentBattles::GetByStage(int stage) const {
    return FindAll([&](const ScheduledTournamentBattle& battle) { return battle.Stage.Value == stage; });
}

// The first entry decides, not the earliest: if a stage lists starts of 200 and 100 in that order,
// the result is 200.
std::optional<std::chrono::local_seconds> TournamentBattles::GetStartDateByStage(int stage) const {
    const auto battles = GetByStage(stage);
    if (battles.empty()) return std::nullopt;
    return battles.front()->GetStartDate();
}

void BossEvent::List(Members& members) { members("id", Id)("startts", StartTimestamp); }

// An event that starts exactly at `now` is left out. `now` must be in the unit of StartTimestamp.
std::vector<std::shared_ptr<const BossEvent>> BossEvents::GetFutureEvents(std::int64_t now) const {
    return FindAll([&](const BossEvent& event) { return event.StartTimestamp.Value > now; });
}

}  // namespace Velmora::Bridge
