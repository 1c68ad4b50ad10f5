/*
 * Offers commands that report and switch music and sound effects. The setters read the switch back
 * from the manager, so they answer with the state it reports and not with the one asked for.
 */
#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "framework/ui/audio/IAudioManager.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

ServiceHandle<IAudioManager> Audio() { return GameServices::TryGetService<IAudioManager>(); }

std::string DescribeSwitches() {
    if (!Audio()) return "null";
    return fmt::format("music: {}\nsound: {}", TrueOrFalse(Audio()->MusicEnabled()),
                       TrueOrFalse(Audio()->SoundsEffectsEnabled()));
}

bool SetMusic(bool enabled) {
    // False can also mean that the music is off; "audio.info" tells the cases apart, as it answers
    // "null" without a manager.
    if (!Audio()) return false;
    Audio()->SetMusicEnabled(enabled);
    return Audio()->MusicEnabled();
}

bool SetSound(bool enabled) {
    if (!Audio()) return false;
    Audio()->SetSoundsEffectsEnabled(enabled);
    return Audio()->SoundsEffectsEnabled();
}

CommandSet AudioCommands() {
    return {"audio.",
            {{"info", &DescribeSwitches}, {"music", &SetMusic, {"enabled"}}, {"sound", &SetSound, {"enabled"}}}};
}

const RegisteredCommands registered{&AudioCommands};

}  // namespace
}  // namespace Velmora
