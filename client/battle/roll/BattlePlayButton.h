#pragma once
#include "client/battle/roll/PlayButton.h"

namespace Engine {
class Dropdown;
}

namespace Velmora {

struct DiceRoll;

// The roll button of a battle's line. A player who lacks the energy is shown an offer in place of a roll. With the
// developer tools a list beside it forces the symbol. For another kind of battle, override Roll.
class BattlePlayButton : public PlayButton {
protected:
    bool CanPlay() override;  // shows an offer if energy lacks; true if there is none, and the roll then asks for one
    bool Run() override;
    virtual bool Roll(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError);  // true when it was sent

    void OnWake() override;
    void OnEnable() override;

private:
    void OnRollAccepted();
    bool ShowEnergyOffer();  // true when a screen now deals with the lack of energy
    void OnShopPromotionsChanged();
    void ShowForcedMove(bool areUtilsEnabled);
    RollSlotType ForcedMove() const;

    Ref<Dropdown> _forcedMove = Field("_forcedMove");

    bool _waitingForEnergyOffer = false;  // the last roll was sent without the energy, to be answered with promotions
    Latest _moveWatch;
};

}  // namespace Velmora
