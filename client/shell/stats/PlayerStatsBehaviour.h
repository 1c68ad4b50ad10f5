#pragma once
#include "client/shell/stats/PlayerDataDiff.h"
#include "client/shell/stats/StatEvents.h"
#include "engine/scene/Component.h"

#include <set>

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class ProgressBar;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class CurrencyAnimator;
class UserAvatar;

// The top bar. It shows a change of the player after 10 frames, unless a screen holds it back: see StatEvents.h.
// In whatever order changes are released, a number ends at the newest of them. Listens also while it is switched off.
class PlayerStatsBehaviour : public Component {
public:
    void OnClickGems();
    void OnClickEnergy();

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    using UpdateKey = std::pair<int, Stat>;  // with the number of the update
    struct Change {
        PlayerDataDiff Diff;
        int Order = 0;  // of arrival. The client's own changes share their update number with the one before.
        Latest Fallback;
    };
    struct Counter {
        Ref<CurrencyAnimator> Animator;
        std::int64_t Shown = -1, Recorded = -1;
        int NewestOrder = 0;                  // among the changes that were let through
        std::optional<PlayerDataDiff> Due{};  // that change, until the number sets out for it
        Latest Count{};
    };

    template <Stat... Each>
    void ListenToScreens();
    void OnPlayer(const Bridge::Player& player);
    void ShowProtection(std::int64_t endTimestamp);
    void ShowPromotions();

    void Record(Stat stat, const PlayerDataDiff& diff);
    void ForgetChanges();
    void Hold(Stat stat, int updateNumber);
    void Release(Stat stat, const DataUpdateExecute& release, bool flies);
    bool LetThrough(Stat stat, const Change& change);  // false when a newer one has been
    void ShowDue(Stat stat, float countSeconds);
    void Write(Stat stat, std::int64_t value);
    void WriteXp(const PlayerDataDiff& diff);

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
    std::map<Stat, Counter> _counters{{Stat::Xp, {.Animator = Field("_xpAnimator")}},
                                      {Stat::Energy, {.Animator = Field("_energyAnimator")}},
                                      {Stat::Gems, {.Animator = Field("_gemsAnimator")}},
                                      {Stat::Shields, {.Animator = Field("_shieldsAnimator")}},
                                      {Stat::Level, {}}};

    std::map<UpdateKey, Change> _statsChanges;  // until they are released, even if they have been shown
    std::set<UpdateKey> _waitForUpdates;
    int _changesCount = 0;
};

}  // namespace Velmora
