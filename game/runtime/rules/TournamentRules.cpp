#include "game/runtime/rules/TournamentRules.h"

#include "framework/core/time/TimeUtils.h"
#include "game/model/Root.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

StaticTournamentPointer TournamentOfBattle(const Bridge::Root& data, std::int64_t battleId) {
    const auto battle = data.BattleLog.GetBattle(battleId);
    return data.StaticTournaments.Get(battle ? battle->EventId.Value : 0);
}

int StageOrFirst(const Primitive<int>& stage) { return stage.Present() ? stage.Value : 1; }

std::string StageBannerTag(int stage) { return fmt::format("T_TOURNAMENT_STAGE_{}_BANNER", stage); }

std::string BattleBannerTag(TournamentBattleType type, const Primitive<int>& stage) {
    return type == TournamentBattleType::For3rd ? "T_TOURNAMENT_BATTLE_FOR_3RD_BANNER"
                                                : StageBannerTag(StageOrFirst(stage));
}

std::string BannerTagOfBattle(const Bridge::TournamentBattles& bracket, std::int64_t battleId) {
    const auto entry = bracket.GetByBattleId(battleId);
    return entry ? BattleBannerTag(entry->Type(), entry->Stage) : StageBannerTag(1);
}

std::string ShortTagOfBattle(const Bridge::TournamentBattles& bracket, std::int64_t battleId) {
    const auto entry = bracket.GetByBattleId(battleId);
    if (entry && entry->Type() == TournamentBattleType::For3rd) return "T_TOURNAMENT_BATTLE_FOR_3RD";
    return fmt::format("T_TOURNAMENT_STAGE_{}_SHORT", entry ? StageOrFirst(entry->Stage) : 1);
}

std::optional<std::chrono::local_seconds> DateOfStage(const Bridge::TournamentBattles& bracket, int stage,
                                                      const Bridge::Tournament* tournament) {
    if (const auto date = bracket.GetStartDateByStage(stage)) return date;
    const auto first = bracket.GetStartDateByStage(1);
    if (!first) return std::nullopt;
    const auto expected = *first + std::chrono::days(2 * (stage - 1));
    return tournament ? std::min(expected, TimeUtils::TimestampToDateTime(tournament->EndTimestamp.Value)) : expected;
}

}  // namespace Velmora
