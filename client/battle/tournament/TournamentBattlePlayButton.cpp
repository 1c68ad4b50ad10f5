/*
 * Passes a dice roll on to the tournament variant of the game's battle actions and returns its
 * answer.
 */
#include "client/battle/roll/BattlePlayButton.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

class TournamentBattlePlayButton final : public BattlePlayButton {
    bool Roll(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError) override {
        const auto game = GameServices::Game();
        // Without a game the result is false and neither callback is called.
        return game && game->BattleActions.TournamentBattleRollDices(roll, onSuccess, onError);
    }
};

static const Registered<TournamentBattlePlayButton> registered;

}  // namespace Velmora
