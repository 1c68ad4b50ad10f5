#include "client/battle/roll/BattlePlayButton.h"
#include "client/battle/roll/RollMultiplier.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

class TournamentBattlePlayButton final : public BattlePlayButton {
    bool Roll(RollSlotType forcedMove) override {
        const auto game = GameServices::Game();
        return game && game->BattleActions.TournamentBattleRollDices(Multiplier().GetMultiplier(), LineNo.value_or(-1),
                                                                     *BattleId, IsAutoMode(), forcedMove,
                                                                     WaitingForEnergyOffer, OnAccepted(), OnRefused());
    }
};

static const Registered<TournamentBattlePlayButton> registered;

}  // namespace Velmora
