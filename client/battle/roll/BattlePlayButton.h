#pragma once
#include "client/battle/roll/PlayButton.h"

namespace Engine {
class Dropdown;
}

namespace Velmora {

// The roll button of a battle's line. A player who lacks the energy is shown an offer in place of a roll. With the
// developer tools a list beside it forces the symbol. For another kind of battle, override Roll.
class BattlePlayButton : public PlayButton {
protected:
    bool CanPlay() override;
    bool Run() override;
    virtual bool Roll(RollSlotType forcedMove);  // true when the move was sent

    // The two callbacks of a move.
    Callback<> OnAccepted();
    Callback<> OnRefused();

    void OnWake() override;
    void OnEnable() override;

    bool WaitingForEnergyOffer = false;  // the last roll was sent without the energy, to be answered with promotions

private:
    bool ShowEnergyOffer();  // true when a screen now deals with the lack of energy
    void OnShopPromotionsChanged();
    void ShowForcedMove(bool areUtilsEnabled);

    Ref<Dropdown> _forcedMove = Field("_forcedMove");

    Latest _moveWatch;
};

}  // namespace Velmora
