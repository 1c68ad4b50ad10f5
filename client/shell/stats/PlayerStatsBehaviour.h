#pragma once
#include "client/shell/stats/StatCounter.h"
#include "engine/scene/Component.h"

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class ProgressBar;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class CurrencyAnimator;
class UserAvatar;

// The top bar. It listens also while it is switched off. Each number's StatCounter decides when it shows a change.
class PlayerStatsBehaviour : public Component {
public:
    void OnClickGems();
    void OnClickEnergy();

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    template <Stat Which>
    void AddCounter(Ref<CurrencyAnimator> animator, StatCounter::Write write);
    void OnPlayer(const Bridge::Player& player);
    void ShowProtection(std::int64_t endTimestamp);
    void ShowPromotions();
    void WriteEnergy(std::int64_t energy);
    void WriteXp(const PlayerDataDiff& change);

    Ref<Label> _name = Field("_name", Optional);
    Ref<TextSetter> _energy = Field("_energy", Optional);
    Ref<TextSetter> _xp = Field("_xp", Optional);
    Ref<MultiSwitch> _shields = Field("_shields");
    std::int64_t _mostShields = Field("_mostShields", 3);  // the last state of that switch
    Ref<ProgressBar> _xpProgressBar = Field("_xpProgressBar", Optional);
    Ref<GenericTimerBehaviour> _xpSafeTimer = Field("_xpSafeTimer", Optional);
    Ref<TextSetter> _gems = Field("_gems", Optional);
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<MultiSwitch> _energyBadgeSwitch = Field("_energyBadgeSwitch");
    Ref<MultiSwitch> _gemsBadgeSwitch = Field("_gemsBadgeSwitch");
    Ref<CurrencyAnimator> _energyAnimator = Field("_energyAnimator"), _xpAnimator = Field("_xpAnimator");
    Ref<CurrencyAnimator> _gemsAnimator = Field("_gemsAnimator"), _shieldsAnimator = Field("_shieldsAnimator");

    std::map<Stat, StatCounter> _counters;
};

}  // namespace Velmora
