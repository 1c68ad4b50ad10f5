#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {
namespace {

// On until the player has opened the ranking of players in this season.
class SeasonPlayerRankingBadge : public Component {
protected:
    void OnEnable() override {
        Listen<SeenPlayerRankingRewardsEventData>(&SeasonPlayerRankingBadge::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        const auto local = GameServices::LocalData();
        _switch->SetState(local && !local->SeenSeasonPlayerRankingRewards.Get());
    }

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

const Registered<SeasonPlayerRankingBadge> registered;

}  // namespace
}  // namespace Velmora
