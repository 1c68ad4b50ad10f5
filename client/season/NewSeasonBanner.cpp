/*
 * Decides from the model whether the season's countdown is visible, and starts or stops its timer
 * to match. A change of the guilds runs the decision again.
 */
#include "client/season/NewSeasonBanner.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<NewSeasonBanner> registered;

void NewSeasonBanner::OnEnable() { Listen<Bridge::Guilds>(&NewSeasonBanner::Setup); }

void NewSeasonBanner::Setup() {
    const Bridge::Root& data = *GameServices::Data();
    // The battle log must be present before an empty list means anything: without it, no active
    // battle could just mean that nothing has arrived.
    const bool isShown =
        data.Season.Present() && !IsAnyTutorialActive() && data.BattleLog.Present() &&
        data.BattleLog.GetActiveBattles(data.Player.GuildId.Value, GameServices::GetCurrentTimestamp()).empty();
    Object().SetActive(isShown);
    if (!isShown) return _timer->StopAndHideTimer();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, data.Season.EndTimestamp.Value,
                     [] { GameServices::Game()->BattleActions.GetBattlesList(); });
}

}  // namespace Velmora
