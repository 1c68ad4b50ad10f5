/*
 * Keeps at most one emitter playing, with _emitter as the sign that something plays.
 */
#include "framework/ui/audio/AudioLoop.h"

#include <fmt/format.h>

namespace Tessane {

void AudioLoop::Play(SoundEmitter& emitter, std::string name, const Owner* context) {
    if (name == CurrentName()) return;
    // This has to come before Sound is overwritten: the emitter may be the same one, and Stop()
    // logs the old name from it.
    Stop();
    if (name.empty()) return;
    _logger.Info(fmt::format("playing {}: {}", _kind, name), context);
    _emitter = &emitter;
    emitter.Sound = {.Name = std::move(name), .Group = VolumeGroup::Music, .IsEndless = true};
    emitter.Play();
}

void AudioLoop::Stop() {
    if (!_emitter) return;
    _logger.Info(fmt::format("stopping {}: {}", _kind, CurrentName()));
    std::exchange(_emitter, {})->Stop();
}

}  // namespace Tessane
