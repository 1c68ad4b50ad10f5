#include "client/battle/roll/BattlePlayButton.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

// The roll button of a boss event. It brings the fight back into view first.
class BossEventPlayButton final : public BattlePlayButton {
    bool Roll(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError) override {
        _snap->SnapHorizontal(0.5f, /*instant=*/false);
        const auto game = GameServices::Game();
        return game && game->BattleActions.BossEventRollDices(roll, onSuccess, onError);
    }

    Ref<ScrollRectSnap> _snap = Field("_snap");
};

static const Registered<BossEventPlayButton> registered;

}  // namespace Velmora
