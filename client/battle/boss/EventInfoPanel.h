// The two popups that announce a boss event, and their artwork, which is downloaded for each event.
#pragma once
#include "client/shell/panels/HomePopup.h"
#include "framework/assets/BundleLoader.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

namespace Bridge {
class Battle;
class StaticBossEvent;
}  // namespace Bridge

// On the root of the artwork.
class EventInfoBundle : public Component {
public:
    void Setup(const Bridge::Battle& eventBattle);

private:
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
};

using BossEventDefinition = std::shared_ptr<const Bridge::StaticBossEvent>;  // null when the catalogue has none

// Picks the file from the event's definition and straightens the artwork once it is there.
// Subclasses can change the choice of file alone.
class EventInfoPanelLoader : public BundleLoader<BossEventDefinition, EventInfoBundle> {
    std::uint64_t GetFileId(const BossEventDefinition& definition) const override;
    void SetupBundle(const BossEventDefinition& definition, EventInfoBundle& bundle) override;
};

// Replaces the file id and inherits SetupBundle, so the reminder's artwork gets the same reset of
// its transform.
class EventInfoSkirmishReminderPanelLoader : public EventInfoPanelLoader {
    std::uint64_t GetFileId(const BossEventDefinition& definition) const override;
};

class EventInfoPanel : public HomePopup {
public:
    // Adds the battle to the base config. If EventBattle is null, the panel behaves as a plain
    // popup: no artwork is requested and no end is awaited.
    struct EventInfoConfig : HomePopup::Config {
        std::shared_ptr<const Bridge::Battle> EventBattle;
    };
    PanelType Type() const override { return PanelType::EventInfo; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void GoToEvent();

private:
    Routine ShowEndAt(std::int64_t timestamp);

    // Typed as the base loader, so a reminder loader fits here too and the panel code needn't tell
    // them apart.
    Ref<EventInfoPanelLoader> _panelLoader = Field("_panelLoader");
    Ref<MultiSwitch> _eventEndedSwitch = Field("_eventEndedSwitch");
    // Shared ownership keeps the battle alive until the artwork arrives and the button is tapped.
    // Null until a Setup brings a battle.
    std::shared_ptr<const Bridge::Battle> _battle;
    Latest _coroutine;
};

// Differs from its base in the panel type alone; setup, the wait for the end and GoToEvent are
// inherited.
class EventInfoSkirmishReminderPanel : public EventInfoPanel {
public:
    PanelType Type() const override { return PanelType::EventInfoSkirmishReminder; }
};

}  // namespace Velmora
