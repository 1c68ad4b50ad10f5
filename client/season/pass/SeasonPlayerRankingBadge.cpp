#include "client/shell/widgets/Badge.h"
#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {
namespace {

// On until the player has opened the ranking of players in this season.
class SeasonPlayerRankingBadge : public Badge<SeenPlayerRankingRewardsEventData> {
    bool IsOn() const override { return !GameServices::LocalData()->SeenSeasonPlayerRankingRewards.Get(); }
};

const Registered<SeasonPlayerRankingBadge> registered;

}  // namespace
}  // namespace Velmora
