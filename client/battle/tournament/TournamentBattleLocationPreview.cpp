/*
 * Fills a downloaded tournament preview with a battle, first its info part and then its lines.
 */
#include "client/battle/tournament/TournamentBattleLocationPreview.h"

#include "client/battle/preview/BattleChampionAndTankInfo.h"
#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattleLineSlot.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TournamentBattleLocationPreview> registered;
static const Registered<TournamentBattleLocationPreviewLoader> registeredLoader;

void TournamentBattleLocationPreview::RefreshSlots(const std::shared_ptr<const Bridge::Battle>& battle,
                                                   std::span<const BattleData> dataUpdates, bool isPreview) {
    _info->SetupIfOwn(battle);
    // The inner Setup runs first, so the lines are already set up when the list scrolls to the
    // place it returns.
    _lines->ScrollOnceTo(_lines->Setup(battle.get(), isPreview, dataUpdates));
}

}  // namespace Velmora
