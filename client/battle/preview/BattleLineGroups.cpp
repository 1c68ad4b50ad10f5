#include "client/battle/preview/BattleLineGroups.h"

#include "client/battle/preview/BattleLineSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "framework/ui/scroll/Positioning.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

static const Registered<BattleLineGroups> registered;

LinesByWorth GroupLines(std::span<const int> lines, const Bridge::Setup& setup) {
    LinesByWorth groups;
    for (const int line : lines) {
        const int points = setup.GetLinePoints(line);
        (points == 3 ? groups.Three : points == 2 ? groups.Two : groups.Others).push_back(line);
    }
    return groups;
}

std::vector<int> LinesOrderOf(const Bridge::Battle* battle) {
    const auto* rules = battle ? battle->GetActions<Bridge::GuildBattleActions>() : nullptr;
    return rules ? rules->GetLinesOrder() : std::vector<int>();
}

Ref<BattleLineSlot> BattleLineGroups::Setup(const Bridge::Battle* battle, bool isPreview,
                                            std::span<const BattleData> battleUpdates) {
    const Bridge::Root& data = *GameServices::Data();
    const auto* rules = battle ? battle->GetActions<Bridge::GuildBattleActions>() : nullptr;
    const int myLine = rules ? rules->LineOwnerIndex(data.Player.Id.Value) : -1;

    Ref<BattleLineSlot> mySlot;
    const auto fill = [&](Slots& slots, const std::vector<int>& lines) {
        slots.RebuildSlots(static_cast<int>(lines.size()), [&](BattleLineSlot& slot, int index) {
            const bool isMine = lines[index] == myLine;
            slot.Setup(*battle, lines[index], isMine, data.Player.GuildId.Value, isPreview, battleUpdates);
            if (isMine) mySlot = &slot;
        });
    };
    const LinesByWorth groups = GroupLines(LinesOrderOf(battle), data.Setup);
    fill(*_slots3Pts, groups.Three);
    fill(*_slots2Pts, groups.Two);
    fill(*_slots1Pts, groups.Others);
    return mySlot;
}

void BattleLineGroups::ScrollOnceTo(const Ref<BattleLineSlot>& slot) {
    if (!slot || WasScrolled(slot->BattleId)) return;
    GameServices::LocalData()->ScrolledToLines.push_back(slot->BattleId);
    RunUntilDisabled(AfterFrames(1, [this, row = Ref<SceneObject>(&slot->Object())] {
        Positioning::ScrollToCenterTarget(_scroll, row, ScrollAxis::Vertical);
    }));
}

bool BattleLineGroups::WasScrolled(std::int64_t battleId) {
    return std::ranges::count(GameServices::LocalData()->ScrolledToLines, battleId) > 0;
}

}  // namespace Velmora
