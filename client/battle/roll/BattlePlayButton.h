#pragma once
#include "client/battle/roll/PlayButton.h"

namespace Engine {
class Dropdown;
}

namespace Velmora {

struct DiceRoll;

// The roll button of a battle's line. A player who lacks the energy is shown an offer in place of a roll. While there
// is none, the roll is sent all the same: the server answers with its promotions, and then one may be shown. With the
// developer tools a list beside the button forces the symbol. For another kind of battle, override Roll.
class BattlePlayButton : public PlayButton {
protected:
    bool Run() override;
    virtual bool Roll(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError);  // true when it was sent

    void OnWake() override;
    void OnEnable() override;

private:
    bool HasLineTimeLeft() const;
    bool ShowEnergyOffer();  // true when a screen now deals with the lack of energy
    void OnShopPromotionsChanged();
    void ShowForcedMove(bool areUtilsEnabled);
    RollSlotType ForcedMove() const;

    Ref<Dropdown> _forcedMove = Field("_forcedMove");

    bool _waitingForEnergyOffer = false;  // the last roll was sent without the energy
};

}  // namespace Velmora
