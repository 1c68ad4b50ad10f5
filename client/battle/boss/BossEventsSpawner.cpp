#include "client/battle/boss/BossEventSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/widgets/EventThrottler.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

// Fills the home screen's three groups of boss events. A tutorial hides them.
class BossEventsSpawner final : public Component {
public:
    void Refresh();

private:
    struct Group {
        Ref<Slots> List;
        Ref<MultiSwitch> IsShown;
    };

    void OnEnable() override;
    template <class Events, class SetupSlot>
    static void Fill(const Group& group, const Events& events, SetupSlot setup);

    Group _current{Field("_currentEvents"), Field("_currentEventsSwitch")};
    Group _future{Field("_futureEvents"), Field("_futureEventsSwitch")};
    Group _finished{Field("_finishedEvents"), Field("_finishedEventsSwitch")};
    EventThrottler _throttler;
};

static const Registered<BossEventsSpawner> registered;

void BossEventsSpawner::OnEnable() {
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BossEventsSpawner::Refresh)); });
    Listen<Bridge::Gifts>([this] { Refresh(); });
    Listen<TutorialStoppedEventData>([this] { Refresh(); });
    Refresh();
}

template <class Events, class SetupSlot>
void BossEventsSpawner::Fill(const Group& group, const Events& events, SetupSlot setup) {
    group.List->RebuildSlots(static_cast<int>(events.size()),
                             [&](BossEventSlot& slot, int index) { setup(slot, events[index]); });
    group.IsShown->SetState(!events.empty() && !IsAnyTutorialActive());
}

void BossEventsSpawner::Refresh() {
    const auto data = GameServices::Data();
    if (!data) return;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const Callback<> refresh = LateUntilDisabled(&BossEventsSpawner::Refresh);
    Fill(_current, data->BattleLog.GetActiveBossEvents(now), [&](BossEventSlot& slot, const auto& battle) {
        slot.Setup(BossEventOf(*data, battle->Id), battle, battle->EndTimestamp.Value, refresh);
    });
    Fill(_future, data->BossEvents.GetFutureEvents(now), [&](BossEventSlot& slot, const auto& event) {
        slot.Setup(FindBossEvent(*data, event->Id.Value), nullptr, event->StartTimestamp.Value, refresh);
    });
    Fill(_finished, data->BattleLog.GetFinishedBossEvents(now), [&](BossEventSlot& slot, const auto& battle) {
        slot.Setup(BossEventOf(*data, battle->Id), battle, 0, refresh);
    });
}

}  // namespace Velmora
