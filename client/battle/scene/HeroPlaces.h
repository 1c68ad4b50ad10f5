// Who stands where on a line.
#pragma once
#include "game/model/battle/BattleData.h"

namespace Velmora {

constexpr std::size_t OwnerPlaces = 2;  // the first ones of a team

// Each points into the team that was given, or is null where nobody stands.
struct HeroPlaces {
    std::vector<const BattleData::Fighter*> Team;
    const BattleData::Fighter* Mine = nullptr;
};

// The fighters take the places in their order. The first two are only for owners of the line. Whoever comes after the
// last place is not shown. The player always is: they have a place of their own if they are no owner, or if the others
// have taken all. Give no id for the other team.
HeroPlaces AssignPlaces(const BattleData::Team& fighters, std::size_t placeCount, std::optional<std::int64_t> playerId);

}  // namespace Velmora
