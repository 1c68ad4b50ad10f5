#pragma once
#include "game/model/battle/TournamentBattles.h"
#include "game/model/season/Tournaments.h"

namespace Velmora {

namespace Bridge {
class Root;
}

using StaticTournamentPointer = std::shared_ptr<const Bridge::StaticTournament>;  // null: the catalogue has none

StaticTournamentPointer TournamentOfBattle(const Bridge::Root& data, std::int64_t battleId);

// The translation tags that name a stage. A battle that the bracket does not place is one of stage 1.
int StageOrFirst(const Primitive<int>& stage);
std::string StageBannerTag(int stage);
std::string BattleBannerTag(TournamentBattleType type, const Primitive<int>& stage);
std::string BannerTagOfBattle(const Bridge::TournamentBattles& bracket, std::int64_t battleId);
std::string ShortTagOfBattle(const Bridge::TournamentBattles& bracket, std::int64_t battleId);

// The date of the stage's first battle. A stage without a battle is expected two days after the former one, but not
// beyond the tournament's end, if that is known. None while stage 1 has no battle.
std::optional<std::chrono::local_seconds> DateOfStage(const Bridge::TournamentBattles& bracket, int stage,
                                                      const Bridge::Tournament* tournament);

}  // namespace Velmora
