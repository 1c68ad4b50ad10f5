#pragma once
#include "game/runtime/actions/AnalyticsActions.h"
#include "game/runtime/actions/BattleActions.h"
#include "game/runtime/actions/GameActions.h"
#include "game/runtime/actions/GuildActions.h"
#include "game/runtime/actions/PlayerActions.h"
#include "game/runtime/actions/SeasonActions.h"
#include "game/runtime/actions/ServerActions.h"
#include "game/runtime/actions/ShopActions.h"
#include "game/runtime/actions/SocialActions.h"

namespace Velmora {

class BattleLogic;
class GiftsInventory;
class PlayerChests;
class PlayerInventory;
class PlayerOffers;
class PlayerSeasonPass;

// The service through which screens act on the game and ask its rules. It lives as long as the game.
class Gameplay final : public Owner {
    Game& _game;  // first, because the action objects are made from it

public:
    explicit Gameplay(Game& game) : _game(game) {}
    void Initialize(const ILogger& logger);

    // ---- The rules

    Velmora::PlayerInventory& PlayerInventory() const;
    Velmora::PlayerSeasonPass& PlayerSeasonPass() const;
    Velmora::PlayerOffers& PlayerOffers() const;
    Velmora::PlayerChests& PlayerChests() const;
    Velmora::GiftsInventory& GiftsInventory() const;
    const Velmora::BattleLogic& BattleLogic() const;

    int RequestsInProgressCount() const;  // sent, and not answered yet

    // For an asker whose answer was lost with its connection. They hear of the loss when the player is back in the game
    // and the root is fresh, or when the game starts anew.
    void KeepWaiting(Callback<Verdict> asker);
    bool IsAnyoneWaiting() const;
    void TellOfLosses();

    void NoteLogin();  // runs the waiting actions, then tells of losses
    // Runs it now, or else with the next login, before anybody hears of that.
    void DoWhenLoggedIn(Callback<> action);

    bool AppLaunchSend = false;        // from the run's first login on
    bool PlayerLoggedIn = false;       // from a login until a full restart
    bool ServerCommandsAdded = false;  // to the developer console, once in a run
    std::int64_t FriendsSentFor = 0;  // the player whose friends from the social network the server has got in this run

    // ---- The actions

    Velmora::GameActions GameActions{*this, _game};
    Velmora::PlayerActions PlayerActions{*this, _game};
    Velmora::GuildActions GuildActions{*this, _game};
    Velmora::GameActions::BattleActions BattleActions{*this, _game};
    Velmora::SeasonActions SeasonActions{*this, _game};
    Velmora::SocialActions SocialActions{*this, _game};
    Velmora::ShopActions ShopActions{*this, _game};
    Velmora::ServerActions ServerActions{*this, _game};
    Velmora::AnalyticsActions AnalyticsActions{*this, _game};

private:
    std::vector<Callback<Verdict>> _waiting;
    std::vector<Callback<>> _forLogin;
};

}  // namespace Velmora
