/*
 * Picks music, ambient sound and parameters whenever a panel opens. OnWake listens to the panels
 * manager and hands each game screen to FollowScreen, which applies the settings' lists by panel
 * type. Music and ambient follow one rule with separate lists, and each plays on its own.
 */
#include "client/shell/audio/FMODAudioManager.h"

#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"

namespace Velmora {

namespace {

const Registered<FMODAudioManager> registered;
const RegisteredSettings<FMODAudioSettings> registeredSettings{"FMODAudioSettings"};

bool IsListed(const std::vector<PanelType>& list, PanelType type) { return std::ranges::count(list, type) > 0; }

}  // namespace

void FMODAudioManager::OnWake() {
    // Without settings nothing is listened to, so FollowScreen, which reads them unchecked, is
    // never reached.
    if (!_settings) {
        Services::Log("AUDIO").Error("there are no audio settings", {}, this);
        return;
    }
    Tessane::FMODAudioManager::OnWake();
    Listen(_panelsManager->PanelOpenedEvent, [this](PanelsManager::Panel& panel) {
        // Panels that aren't a GamePanel have no type to look up, and change nothing.
        if (const auto* screen = dynamic_cast<const GamePanel*>(&panel)) FollowScreen(*screen);
    });
}

void FMODAudioManager::PlayAmbient(std::string name, const Owner* context) {
    _ambient.Play(*_ambientEmitter, std::move(name), context);
}

void FMODAudioManager::FollowScreen(const GamePanel& screen) {
    const PanelType type = screen.Type();
    // Used for music and for ambient alike. With "A" playing, a popup without an entry keeps "A";
    // if nothing plays, it starts the main sound. A full screen without an entry gets the main
    // sound, and so does one with an entry whose ShouldPlayMusic is false.
    const auto choose = [&](const std::string& current, const std::string& main, const std::vector<PanelMusic>& entries,
                            const std::vector<PanelType>& skipped) {
        // If a type is listed twice, its first entry counts.
        const auto entry = std::ranges::find(entries, type, &PanelMusic::PanelType);
        const bool hasEntry = entry != entries.end();
        if (IsListed(skipped, type) || (!hasEntry && !screen.Settings().IsFullScreen))
            return current.empty() ? main : current;
        return hasEntry && screen.ShouldPlayMusic() ? entry->EventName : main;
    };
    const FMODAudioSettings& settings = *_settings;
    PlayMusic(choose(CurrentMusicName(), settings.MainMusic, settings.PanelMusics, settings.SkipPanels));
    PlayAmbient(choose(CurrentAmbientName(), settings.MainAmbient, settings.PanelAmbients, settings.SkipAmbientPanels));

    if (IsListed(settings.SkipPanelParameters, type)) return;
    // Every parameter is set, not just the one of this screen, so that the previous screen's goes
    // back to 0.
    for (const PanelParameter& entry : settings.PanelParameters)
        TriggerParameter(entry.ParameterName, entry.PanelType == type ? 1 : 0);
}

}  // namespace Velmora
