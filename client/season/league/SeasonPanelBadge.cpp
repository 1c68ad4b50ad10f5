#include "client/season/league/SeasonPanelBadge.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

namespace Velmora {

static const Registered<SeasonPanelBadge> registered;

void SeasonPanelBadge::OnEnable() {
    Listen<Bridge::Player>(&SeasonPanelBadge::Refresh);
    Listen<SeasonPassPanelSeenEventData>(&SeasonPanelBadge::Refresh);
    Listen<SeasonPointsChangedEventData>(&SeasonPanelBadge::Refresh);
    Listen<SeenPlayerRankingRewardsEventData>(&SeasonPanelBadge::Refresh);
    Refresh();
}

void SeasonPanelBadge::Refresh() {
    const auto game = GameServices::Game();
    const auto local = GameServices::LocalData();
    _switch->SetState((game && game->PlayerSeasonPass().ShouldShowBadge()) ||
                      (local && !local->SeenSeasonPlayerRankingRewards.Get()));
}

}  // namespace Velmora
