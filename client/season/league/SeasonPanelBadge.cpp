#include "client/shell/widgets/Badge.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

namespace Velmora {
namespace {

// Marks a way to the season's screens while a tier waits, or until the player has looked at the players' ranking.
class SeasonPanelBadge : public Badge<Bridge::Player, SeasonPassPanelSeenEventData, SeasonPointsChangedEventData,
                                      SeenPlayerRankingRewardsEventData> {
    bool IsOn() const override {
        return GameServices::Game()->PlayerSeasonPass().ShouldShowBadge() ||
               !GameServices::LocalData()->SeenSeasonPlayerRankingRewards.Get();
    }
};

const Registered<SeasonPanelBadge> registered;

}  // namespace
}  // namespace Velmora
