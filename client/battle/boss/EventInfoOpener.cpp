// The places of the boss event's two popups in the home screen's queue. Only templates name these classes.
#include "client/battle/boss/EventInfoPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

// Announces the current event once for each definition.
class EventInfoOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        if (IsAnyTutorialActive()) return onOpen(false);

        const Bridge::Root& data = *GameServices::Data();
        const auto battleId = data.BattleLog.GetCurrentBossEvent(GameServices::GetCurrentTimestamp());
        const auto battle = data.BattleLog.GetBattle(battleId.value_or(0));
        if (!battle || !AreMetRequirements(*battle)) return onOpen(false);
        const auto definition = data.StaticBossEvents.Get(battle->EventId.Value);
        if (!definition || std::ranges::count(Seen().Get(), definition->Id.Value) > 0) return onOpen(false);

        MarkSeen(Seen(), definition->Id.Value, data.BattleLog.GetBossEvents());
        // Players who hear of an event only during its skirmish are not reminded of the skirmish as well.
        auto& reminders = GameServices::LocalData()->SeenEventsSkirmishPopups;
        if (&Seen() != &reminders && IsSkirmish(*battle))
            MarkSeen(reminders, definition->Id.Value, data.BattleLog.GetBossEvents());
        PanelsManager::Show(PanelType(), EventInfoPanel::EventInfoConfig{{std::move(onClose)}, battle});
        onOpen(true);
    }

protected:
    using SeenList = LocalDataSetting<LocalDataManager::Ids>;

    static bool IsSkirmish(const Bridge::Battle& bossEvent) {
        return bossEvent.Actions().IsSkirmishModeActive(0, GameServices::GetCurrentTimestamp());
    }

private:
    virtual SeenList& Seen() const { return GameServices::LocalData()->SeenSeasonEventPopups; }
    virtual Velmora::PanelType PanelType() const { return Velmora::PanelType::EventInfo; }
    virtual bool AreMetRequirements(const Bridge::Battle&) const { return true; }

    // Forgets the definitions whose events are gone, so that one that comes back is announced again.
    static void MarkSeen(SeenList& list, std::int64_t definitionId, const BattleList& events) {
        list.Modify([&](LocalDataManager::Ids& seen) {
            seen.push_back(definitionId);
            std::erase_if(seen, [&](std::int64_t id) {
                return std::ranges::none_of(events, [id](const auto& event) { return event->EventId.Value == id; });
            });
        });
    }
};

// Reminds of the event once more when its skirmish has begun.
class EventSkirmishInfoOpener : public EventInfoOpener {
    SeenList& Seen() const override { return GameServices::LocalData()->SeenEventsSkirmishPopups; }
    Velmora::PanelType PanelType() const override { return Velmora::PanelType::EventInfoSkirmishReminder; }
    bool AreMetRequirements(const Bridge::Battle& bossEvent) const override {
        const Bridge::StaticGameSettings& settings = GameServices::Data()->StaticGameSettings;
        if (settings.Present() && !settings.ShowEventReminderPopup.Value) return false;
        return IsSkirmish(bossEvent);
    }
};

static const Registered<EventInfoOpener> registeredOpener;
static const Registered<EventSkirmishInfoOpener> registeredSkirmishOpener;

}  // namespace Velmora
