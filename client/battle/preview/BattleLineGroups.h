#pragma once
#include "framework/ui/lists/Slots.h"
#include "game/model/battle/BattleData.h"

#include <span>

namespace Velmora {

namespace Bridge {
class Setup;
}
class BattleLineSlot;

struct LinesByWorth {
    std::vector<int> Three, Two, Others;  // each in the order that they were given in
};
LinesByWorth GroupLines(std::span<const int> lines, const Bridge::Setup& setup);
std::vector<int> LinesOrderOf(const Bridge::Battle* battle);  // empty unless two guilds fight, and the lines are known

// The lines of a battle in a scroll view, the most valuable first. The slots may be of any kind of BattleLineSlot.
class BattleLineGroups : public Component {
public:
    // Answers the slot of the player's own line, if they have one.
    Ref<BattleLineSlot> Setup(const Bridge::Battle* battle, bool isPreview, std::span<const BattleData> battleUpdates);
    // Scrolls in the next frame, and only the first time in a run that the slot's battle is shown.
    void ScrollOnceTo(const Ref<BattleLineSlot>& slot);
    static bool WasScrolled(std::int64_t battleId);

private:
    Ref<ScrollRect> _scroll = Field("_scroll", SameObject);
    Ref<Slots> _slots3Pts = Field("_slots3Pts"), _slots2Pts = Field("_slots2Pts"), _slots1Pts = Field("_slots1Pts");
};

}  // namespace Velmora
