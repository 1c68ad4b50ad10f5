#pragma once
#include "client/shell/stats/PlayerDataDiff.h"
#include "client/shell/stats/StatEvents.h"
#include "engine/scene/Owner.h"

#include <map>

namespace Velmora {

class CurrencyAnimator;

// One number of the top bar, and the changes that are on their way to it. Each change is let through after 10 frames,
// unless a screen holds it back and releases it later: see StatEvents.h. The number then sets out for the new value, at
// once or when the gain has flown in. In whatever order changes are let through, it ends at the newest of them.
class StatCounter final : public Owner {
public:
    using Write = std::function<void(std::int64_t number, const PlayerDataDiff& change)>;

    StatCounter(Stat stat, Ref<CurrencyAnimator> animator, Write write);

    void OnPlayer(const PlayerDataDiff& player);
    void Hold(int updateNumber);
    void Release(const DataUpdateExecute& release, bool flies);
    void CatchUp(const PlayerDataDiff& player);  // also with what is held back: this update lets it through
    void ForgetChanges();                        // the player's next update counts as a change

    std::int64_t Shown() const { return std::max<std::int64_t>(_shown, 0); }

private:
    struct Change {
        std::optional<PlayerDataDiff> Player;  // none: a screen holds it back before it has come
        bool IsHeld = false;
        Latest LettingThrough;
    };

    bool LetThrough(const PlayerDataDiff& player);  // false when a newer one has been let through
    void SetOut(float countSeconds);

    const Stat _stat;
    const Ref<CurrencyAnimator> _animator;
    const Write _write;

    std::map<int, Change> _changes;  // by update number, until they are released; also those that have been shown
    std::int64_t _recorded = -1;     // what the newest change says, shown or not
    int _newestLetThrough = 0;
    std::optional<PlayerDataDiff> _target;  // the newest, until the number sets out for it
    std::int64_t _shown = -1;
    Latest _counting;
};

}  // namespace Velmora
