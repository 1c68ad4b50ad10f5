#include "client/battle/home/MainPanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<MainPanel> registered;

namespace {

struct HomeBattles {
    BattleList Active, Ended;
};

std::int64_t EndOf(const std::shared_ptr<Bridge::Battle>& battle) { return battle->Actions().GetEndTimestamp(); }

HomeBattles GetBattles(const Bridge::Root& data, std::int64_t now) {
    HomeBattles battles;
    for (const std::int64_t id : data.BattleLog.GetBattlesOrder(data.Player.GuildId.Value, now))
        if (const auto battle = data.BattleLog.GetBattle(id))
            (now < EndOf(battle) ? battles.Active : battles.Ended).push_back(battle);

    if (data.StaticGameSettings.BattlesSortingEnabled.Value)
        for (BattleList* list : {&battles.Active, &battles.Ended}) std::ranges::stable_sort(*list, {}, EndOf);
    return battles;
}

}  // namespace

void MainPanel::OnEnable() {
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&MainPanel::Refresh)); });
    Listen<TutorialStoppedEventData>(&MainPanel::Refresh);
    Refresh();

    // Who has come this far has an account to lose.
    auto& offersGuestLogin = GameServices::LocalData()->ShowPlayAsAGuestButton;
    if (offersGuestLogin.Get()) offersGuestLogin.Set(false);
}

void MainPanel::Refresh() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const HomeBattles battles = GetBattles(*GameServices::Data(), now);
    _slots->Setup(battles.Active);
    _finishedBattles->Setup(battles.Ended);
    _hasBattlesSwitch->SetState(!battles.Active.empty());
    _hasFinishedBattlesSwitch->SetState(!battles.Ended.empty());

    _listRefresh.Stop();
    if (!battles.Active.empty()) RunUntilDisabled(_listRefresh, AskForBattlesAt(EndOf(battles.Active.front())));
}

Routine MainPanel::AskForBattlesAt(std::int64_t timestamp) {
    co_await Until([timestamp] { return GameServices::GetCurrentTimestamp() >= timestamp; });
    GameServices::Game()->BattleActions.GetBattlesList();
}

}  // namespace Velmora
