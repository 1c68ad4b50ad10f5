#include "engine/sound/SoundEmitter.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<SoundEmitter> registered{{"Play", &SoundEmitter::Play}, {"Stop", &SoundEmitter::Stop}};

// Not in OnDestroy: it may have played without ever waking.
SoundEmitter::~SoundEmitter() {
    if (_playsEndlessly) Stop();
}

void SoundEmitter::Play() {
    if (Sound.Name.empty()) return;
    if (std::exchange(_playsEndlessly, Sound.IsEndless)) Stop();
    Mixer& mixer = Mixer::Current();
    std::erase_if(_voices, [&](VoiceId voice) { return !mixer.IsPlaying(voice); });
    if (const auto voice = mixer.Play(Sound)) _voices.push_back(*voice);
}

void SoundEmitter::Stop() {
    for (const VoiceId voice : std::exchange(_voices, {})) Mixer::Current().Stop(voice);
}

bool SoundEmitter::IsPlaying() const {
    return std::ranges::any_of(_voices, [](VoiceId voice) { return Mixer::Current().IsPlaying(voice); });
}

}  // namespace Engine
