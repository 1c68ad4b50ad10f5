#pragma once
#include "engine/base/Single.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Mix_Chunk;

namespace Engine {

enum class VolumeGroup { Master, Music, Effects };  // every sound is in the master group too
constexpr std::string_view NamesOf(VolumeGroup) { return "Master Music Effects"; }

struct Sound {
    std::string Name;  // of a WAV or OGG file in `content/Sounds/`, without extension
    VolumeGroup Group = VolumeGroup::Effects;
    bool IsEndless = false;
};

using VoiceId = std::uint64_t;  // one playing of a sound; never used twice

// Plays any number of sounds at once. The sound device is opened for the first one. A missing device, or a sound
// without a readable file, gives one Warning and then silence. Main thread only.
class Mixer : public Single<Mixer> {
public:
    explicit Mixer(bool isAudible);  // false: it never opens a device
    ~Mixer();

    std::optional<VoiceId> Play(const Sound& sound);  // none when nothing plays
    void Stop(VoiceId voice);
    bool IsPlaying(VoiceId voice) const { return ChannelOf(voice).has_value(); }
    void UnloadSilentSounds();  // they are read again when they are played

    float Volume(VolumeGroup group) const { return _volumes.at(static_cast<std::size_t>(group)); }
    void SetVolume(VolumeGroup group, float level);  // from 0 to 1; also for what is playing

    std::map<std::string, float> Parameters;  // the game's state by name, for sounds to go by

private:
    enum class Device { NotTried, Open, None };
    struct Channel {
        VoiceId Voice = 0;
        VolumeGroup Group = VolumeGroup::Effects;
    };
    using Samples = std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)>;

    bool OpenDevice();
    Mix_Chunk* Load(const std::string& name);
    std::optional<int> FreeChannel(const Sound& sound);
    std::optional<int> ChannelOf(VoiceId voice) const;
    void ApplyVolume(int channel) const;

    Device _device;
    std::map<std::string, Samples> _samples;  // null for what cannot be played
    std::vector<Channel> _channels;
    std::array<float, 3> _volumes{1, 1, 1};
    VoiceId _lastVoice = 0;
};

}  // namespace Engine
