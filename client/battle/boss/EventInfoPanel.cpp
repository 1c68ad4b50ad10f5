/*
 * Fills the popup of a boss event: the base popup gets its config first, then the artwork for the
 * event is requested and a timed wait for the end of the battle begins. The artwork may arrive
 * after Setup has returned, so its callback reads the battle from the panel, where Setup has
 * stored it beforehand. When the wait is over, a switch turns the popup to its ended state. The
 * button closes the popup and opens the event's own panel.
 */
#include "client/battle/boss/EventInfoPanel.h"

#include "client/battle/boss/BossEventPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<EventInfoBundle> registeredBundle;
static const Registered<EventInfoPanelLoader> registeredLoader;
static const Registered<EventInfoSkirmishReminderPanelLoader> registeredReminderLoader;
static const Registered<EventInfoPanel> registeredPanel{{"GoToEvent", &EventInfoPanel::GoToEvent}};
static const Registered<EventInfoSkirmishReminderPanel> registeredReminder;

void EventInfoBundle::Setup(const Bridge::Battle& eventBattle) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, eventBattle.EndTimestamp.Value);
}

std::uint64_t EventInfoPanelLoader::GetFileId(const BossEventDefinition& definition) const {
    // An event that the catalogue lacks gives a null definition, which becomes file id 0 instead
    // of a null dereference.
    return definition ? definition->PopupBackgroundAssetId.Value : 0;
}

void EventInfoPanelLoader::SetupBundle(const BossEventDefinition&, EventInfoBundle& bundle) {
    // Position, scale and rotation are reset together, so the artwork sits at the origin of its
    // parent whatever transform it was saved with.
    SceneObject& artwork = bundle.Object();
    artwork.SetLocalPosition({});
    artwork.Placement.Scale = {1, 1};
    artwork.Placement.Rotation = 0;
}

std::uint64_t EventInfoSkirmishReminderPanelLoader::GetFileId(const BossEventDefinition& definition) const {
    return definition ? definition->SkirmishReminderPopupBackgroundAssetId.Value : 0;
}

void EventInfoPanel::Setup(const PanelConfig& config, int tabIndex) {
    const EventInfoConfig own = config.As<EventInfoConfig>();
    // With a battle, the base class receives just its own part of the config; without one, the
    // config goes on unchanged.
    HomePopup::Setup(own.EventBattle ? PanelConfig(HomePopup::Config(own)) : config, tabIndex);
    // Reset ahead of the early return, so a panel that is set up again doesn't keep the ended
    // state of the previous event.
    _eventEndedSwitch->SetState(false);
    if (!own.EventBattle) return;

    _battle = own.EventBattle;
    _panelLoader->Clear();
    _panelLoader->LoadBundleAsync(GameServices::Data()->StaticBossEvents.Get(_battle->EventId.Value),
                                  Late([this](EventInfoBundle& artwork) { artwork.Setup(*_battle); }));
    RunUntilDisabled(_coroutine, ShowEndAt(_battle->EndTimestamp.Value));
}

Routine EventInfoPanel::ShowEndAt(std::int64_t timestamp) {
    co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 0);
    _eventEndedSwitch->SetState(true);
}

void EventInfoPanel::GoToEvent() {
    // The id is read before Close, so the request doesn't depend on what closing does to the
    // panel. Without a battle it is 0.
    const BossEventPanel::Config event{.BossEventId = _battle ? _battle->Id : 0};
    Close();
    PanelsManager::Show(PanelType::BossEvent, event);
}

}  // namespace Velmora
