#pragma once
#include "client/shell/stats/StatEvents.h"
#include "engine/scene/Callback.h"

namespace Velmora {

// Lets what the player has gained fly into the top bar from a point of the screen, a WorldPosition().
//
//     GuildActions.CollectGift(id, FlyIn::OnSuccess(_rewards->WorldPosition()));
//
// A screen that shows the gains first keeps a FlyIn: Hold in its Setup, ReleaseFrom when the player collects, and
// Release in its OnDisable.
class FlyIn {
public:
    using Stats = std::vector<Stat>;  // of these three:
    static Stats Gains() { return {Stat::Energy, Stat::Xp, Stat::Gems}; }

    struct Answer {
        void operator()(bool isAccepted = true) const {
            if (isAccepted) Now(Start, Which);
        }
        Vector2 Start;
        Stats Which;
    };
    // The callback for an action, with or without a verdict. The screen may be gone by then.
    static LateCall<Answer> OnSuccess(Vector2 start, Stats stats = Gains()) {
        return WithoutOwner(Answer{start, std::move(stats)});
    }
    static void Now(Vector2 start, Stats stats = Gains());  // the gains of the player's latest update

    // The bar keeps its numbers. What this still holds of another update is released.
    void Hold(Stats stats, int updateNumber);
    // Holds the gains of the player's latest update, except the energy and the gems that come with a new level. Without
    // a player it does nothing.
    void Hold(Stats stats = Gains());
    bool IsHolding() const { return !_held.empty(); }

    // Both leave out what is not held.
    void ReleaseFrom(Vector2 start, const Stats& stats = Gains());
    void Release();  // nothing flies

private:
    Stats _held;
    int _updateNumber = 0;
};

}  // namespace Velmora
