#pragma once
#include "engine/base/Namespaces.h"
#include "engine/sound/SoundEmitter.h"

namespace Tessane {

// The audio service. Its switches only mute: what is played while one is off is heard as soon as it is on again.
// A `context` is the one for whom the call is made; it goes into the log. Main thread only.
class IAudioManager {
public:
    virtual ~IAudioManager() = default;

    virtual bool Enabled() const = 0;  // all sound, for this run
    virtual void SetEnabled(bool isOn) = 0;
    virtual bool MusicEnabled() const = 0;  // these two are kept for later runs
    virtual void SetMusicEnabled(bool isOn) = 0;
    virtual bool SoundsEffectsEnabled() const = 0;
    virtual void SetSoundsEffectsEnabled(bool isOn) = 0;

    virtual void PlaySound(SoundEmitter& source, const Owner* context) = 0;
    // Endlessly, in the place of the current music. If that is the same piece, it just goes on.
    virtual void PlayMusic(SoundEmitter& source, const Owner* context) = 0;
    virtual void StopSound(SoundEmitter& source, const Owner* context) = 0;  // also music
};

}  // namespace Tessane
