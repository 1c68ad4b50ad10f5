// What the season screen and the season's banner show, without a widget.
#pragma once
#include "game/model/rewards/ItemConfig.h"
#include "game/model/season/LeaguePreview.h"

#include <array>

namespace Velmora {

namespace Bridge {
class DivisionPromotionSetup;
class PlayerSeasonPassData;
class Root;
class SeasonChest;
class SeasonPassTier;
}  // namespace Bridge

enum class DivisionChange { Unknown, Stays, Rises, Falls };
DivisionChange DivisionChangeOf(const Bridge::DivisionPromotionSetup& promotions, int division, int place);

// The leader, and three rows around the own one, which is -1 for a player without a place. Rows count from 0, and may
// lie past the end.
std::array<int, 4> PlayerRowsAround(int ownRow, int rowCount);

// The chests whose time has come and that the player's level allows.
std::vector<std::shared_ptr<const Bridge::SeasonChest>> OpenSeasonChests(const Bridge::Root& data, std::int64_t now);

enum class BattlePhase { Running, ToCome, Over };
BattlePhase PhaseOf(const Bridge::ScheduledBattle& battle, const Bridge::Root& data, std::int64_t now);
// A day's battles in the order of their phases, and in each the earliest first.
Bridge::LeaguePreview::BattleList ScheduleOf(Bridge::LeaguePreview::Day day, const Bridge::Root& data,
                                             std::int64_t now);
// The own guild's first battle in that order; null without one.
std::shared_ptr<const Bridge::ScheduledBattle> OwnBattleOn(Bridge::LeaguePreview::Day day, const Bridge::Root& data,
                                                           std::int64_t now);

float ShareOfTheWay(int points, int basePoints, int targetPoints);
// The tier's free and premium rewards, added up by kind, each with its mark "taken", and the last kind first. Empty if
// the tier has no free reward.
ItemConfigs BannerRewardsOf(const Bridge::SeasonPassTier* tier, const Bridge::PlayerSeasonPassData& pass);
bool CountsPremium(const ItemConfig& sum, const Bridge::SeasonPassTier& tier);  // in that sum

}  // namespace Velmora
