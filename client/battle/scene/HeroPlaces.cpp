#include "client/battle/scene/HeroPlaces.h"

namespace Velmora {

HeroPlaces AssignPlaces(const BattleData::Team& fighters, std::size_t placeCount,
                        std::optional<std::int64_t> playerId) {
    HeroPlaces places{.Team = std::vector<const BattleData::Fighter*>(placeCount)};
    std::size_t next = 0;
    for (const BattleData::Fighter& fighter : fighters) {
        if (fighter.Id == playerId && (!fighter.LineOwner || next >= placeCount)) {
            places.Mine = &fighter;
            continue;
        }
        if (!fighter.LineOwner) next = std::max(next, OwnerPlaces);
        if (next < placeCount) places.Team[next++] = &fighter;
    }
    return places;
}

}  // namespace Velmora
