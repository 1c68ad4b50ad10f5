#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {

class IAudioManager;

enum class PlayGroup { Sound, Music };
constexpr std::string_view NamesOf(PlayGroup) { return "Sound Music"; }

enum class PlayMoment { Custom, Wake, Start, Enable, Disable };  // Custom: only when it is called
constexpr std::string_view NamesOf(PlayMoment) { return "Custom Wake Start Enable Disable"; }

// Plays and stops its emitters through the audio service, at moments of its own life. Without the service it is silent.
//
//     { "name": "Chime", "SoundEmitter": { "_event": "Gain" },
//       "PlayAudio": { "_emitters": ["Chime"], "_moment": "Enable" } }
class PlayAudio : public Component {
public:
    void Play();
    void Stop();

protected:
    void OnWake() override { At(PlayMoment::Wake); }
    void OnStart() override { At(PlayMoment::Start); }
    void OnEnable() override { At(PlayMoment::Enable); }
    void OnDisable() override { At(PlayMoment::Disable); }

private:
    void At(PlayMoment moment);
    void ForEachEmitter(void (IAudioManager::*operation)(SoundEmitter&, const Owner*));

    PlayGroup _group = Field("_group", PlayGroup::Sound);
    std::vector<Ref<SoundEmitter>> _emitters = Field("_emitters");
    PlayMoment _moment = Field("_moment", PlayMoment::Custom);
    PlayMoment _stopMoment = Field("_stopMoment", PlayMoment::Custom);
};

}  // namespace Tessane
