#include "client/battle/ObservedBattle.h"

#include "client/battle/line/BattleBasePanel.h"
#include "client/battle/preview/BattlePreviewPanelBase.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

void StopObservingUnlessShown(std::int64_t battleId) {
    for (const PanelType preview : {PanelType::BattlePreview, PanelType::TournamentBattlePreview})
        if (const auto screen = PanelsManager::GetShowedPanel<BattlePreviewPanelBase>(preview);
            screen && screen->BattleId() == battleId)
            return;
    for (const PanelType line : {PanelType::Battle, PanelType::TournamentBattle})
        if (const auto screen = PanelsManager::GetShowedPanel<BattleBasePanel>(line);
            screen && screen->BattleId == battleId)
            return;
    if (const auto game = GameServices::TryGetService<Gameplay>()) game->BattleActions.DeleteBattleObserver(battleId);
}

}  // namespace Velmora
