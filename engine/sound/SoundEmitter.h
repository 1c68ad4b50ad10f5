#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"

namespace Engine {

// Plays one sound, whether its object is on or off: `"SoundEmitter": { "_event": "Tap" }`. An endless sound ends with
// its emitter; any other rings out, so a button that closes its screen is still heard.
class SoundEmitter : public Component {
public:
    ~SoundEmitter() override;

    // What it is still playing goes on, unless that is an endless sound. Without a name nothing happens.
    void Play();
    void Stop();  // all that it plays
    bool IsPlaying() const;

    // An effect that plays once, unless code makes it something else. A change holds from the next Play on.
    Engine::Sound Sound{Field("_event").As<std::string>()};

private:
    std::vector<VoiceId> _voices;
    bool _playsEndlessly = false;
};

}  // namespace Engine
