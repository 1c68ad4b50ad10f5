/*
 * Gives screens the game's rules and holds two queues: askers whose answers were lost, and actions
 * that need a login. NoteLogin empties both, the actions first; TellOfLosses can also be called on
 * its own.
 */
#include "game/runtime/Gameplay.h"

#include "game/runtime/Game.h"

#include <algorithm>

namespace Velmora {

void Gameplay::Initialize(const ILogger& logger) {
    GameActions.Initialize(logger);
    PlayerActions.Initialize(logger);
    GuildActions.Initialize(logger);
    BattleActions.Initialize(logger);
    SeasonActions.Initialize(logger);
    SocialActions.Initialize(logger);
    ShopActions.Initialize(logger);
    ServerActions.Initialize(logger);
    AnalyticsActions.Initialize(logger);
}

PlayerInventory& Gameplay::PlayerInventory() const { return *_game.PlayerInventory; }
PlayerSeasonPass& Gameplay::PlayerSeasonPass() const { return *_game.PlayerSeasonPass; }
PlayerOffers& Gameplay::PlayerOffers() const { return *_game.PlayerOffers; }
PlayerChests& Gameplay::PlayerChests() const { return *_game.PlayerChests; }
GiftsInventory& Gameplay::GiftsInventory() const { return *_game.GiftsInventory; }
const BattleLogic& Gameplay::BattleLogic() const { return _game.BattleLogic; }

int Gameplay::RequestsInProgressCount() const { return _game.NetworkClient.WaitingForRequestsCount(); }

void Gameplay::KeepWaiting(Callback<Verdict> asker) {
    if (asker.IsLive()) _waiting.push_back(std::move(asker));
}

bool Gameplay::IsAnyoneWaiting() const {
    return std::ranges::any_of(_waiting, [](const auto& asker) { return asker.IsLive(); });
}

void Gameplay::TellOfLosses() {
    // Each hears it in a turn of its own, so that one that throws does not keep it from the others.
    for (const auto& asker : std::exchange(_waiting, {}))
        Services::Core()->Dispatcher.TryExecuteOnMainThreadAsync([asker] { asker(Verdict::Lost()); });
}

void Gameplay::NoteLogin() {
    // Set before the actions run, so that they already see it.
    PlayerLoggedIn = true;
    // An action may call DoWhenLoggedIn itself. It then adds to the emptied member, not to the
    // list being walked.
    for (const auto& action : std::exchange(_forLogin, {})) action();
    TellOfLosses();
}

void Gameplay::DoWhenLoggedIn(Callback<> action) {
    // Asks the game and not the PlayerLoggedIn flag, which stays true until a full restart.
    if (_game.IsPlayerLoggedIn()) return action();
    _forLogin.push_back(std::move(action));
}

}  // namespace Velmora
