/*
 * Applies one operation of the audio service to a list of emitters, either on a direct call or
 * when a life-cycle moment matches a configured one.
 */
#include "framework/ui/audio/PlayAudio.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/audio/IAudioManager.h"

namespace Tessane {

static const Registered<PlayAudio> registered{{"Play", &PlayAudio::Play}, {"Stop", &PlayAudio::Stop}};

void PlayAudio::Play() {
    ForEachEmitter(_group == PlayGroup::Music ? &IAudioManager::PlayMusic : &IAudioManager::PlaySound);
}

void PlayAudio::Stop() { ForEachEmitter(&IAudioManager::StopSound); }

// The life-cycle hooks never pass Custom, so that setting matches nothing here. If both moments
// are the same, Play() runs before Stop().
void PlayAudio::At(PlayMoment moment) {
    if (_moment == moment) Play();
    if (_stopMoment == moment) Stop();
}

void PlayAudio::ForEachEmitter(void (IAudioManager::*operation)(SoundEmitter&, const Owner*)) {
    IAudioManager* manager = Services::Initialized() ? Services::Core()->TryGetService<IAudioManager>().Get() : nullptr;
    if (!manager) return;
    if (_emitters.empty()) return Services::Log().Warning("no sounds attached", {}, this);
    // In the Music group each emitter takes the place of the one before, as there is only one
    // current music.
    for (const Ref<SoundEmitter>& emitter : _emitters)
        if (emitter) (manager->*operation)(*emitter, this);  // it may be destroyed before we are disabled
}

}  // namespace Tessane
