#pragma once
#include "engine/sound/SoundEmitter.h"
#include "framework/core/Services.h"

namespace Tessane {

// A place for one endless sound at a time, in the volume group of the music.
class AudioLoop {
public:
    explicit AudioLoop(std::string kind) : _kind(std::move(kind)) {}  // for the log: "music"

    // Ends the current sound, unless it is this one: that goes on without a break. An empty name is silence.
    void Play(SoundEmitter& emitter, std::string name, const Owner* context);
    void Stop();

    std::string CurrentName() const { return _emitter ? _emitter->Sound.Name : ""; }
    bool IsPlayedBy(const SoundEmitter& emitter) const { return _emitter.Get() == &emitter; }

private:
    const LoggerWrapper _logger = Services::Log("AUDIO");
    const std::string _kind;
    Ref<SoundEmitter> _emitter;  // missing while it is silent
};

}  // namespace Tessane
