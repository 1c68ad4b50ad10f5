#pragma once
#include "client/battle/BattleEvents.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

// Shows what a roll has won, and lets it fly from there into top bar and score. A gift and a crit get a screen of their
// own. The player can leave a crit's screen for the shop, so it opens again with the dice of its line until the crit
// has been collected.
class RewardsPresenter : public Component {
public:
    void OnRollResult(const std::optional<RollResultEventData>& result);  // none clears it
    void ShowCritResult(std::int64_t amount);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    RollSlotType ShownTypeOf(const RollResultEventData& result) const;
    void Show(RollSlotType symbol, std::int64_t amount);
    void OpenCritScreen();

    Ref<MultiSwitch> _slots = Field("_slots");
    std::vector<Ref<TextSetter>> _amounts = Field("_amounts");
    Ref<SceneObject> _animationStartPosition = Field("_animationStartPosition");
    Ref<MultiSwitch> _smallCoins = Field("_smallCoins"), _bigCoins = Field("_bigCoins");
    bool _strictBigXpRecognision = Field("_strictBigXpRecognision");  // BigXp only for three of them

    std::optional<RollResultEventData> _crit;  // until the player has collected it
};

}  // namespace Velmora
