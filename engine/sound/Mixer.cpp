#include "engine/sound/Mixer.h"

#include "engine/base/Console.h"
#include "engine/content/Resources.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fmt/format.h>

namespace Engine {

namespace {

constexpr int SamplesPerSecond = 44100, Stereo = 2;
constexpr int SamplesPerBuffer = 1024;  // 23 ms: a tap is heard at once
constexpr int MostChannels = 64;        // beyond that, one more effect is only noise

}  // namespace

Mixer::Mixer(bool isAudible) : _device(isAudible ? Device::NotTried : Device::None) {}

Mixer::~Mixer() {
    if (_device != Device::Open) return;
    _samples.clear();
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::OpenDevice() {
    if (_device != Device::NotTried) return _device == Device::Open;
    const bool hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (hasDriver && Mix_OpenAudio(SamplesPerSecond, MIX_DEFAULT_FORMAT, Stereo, SamplesPerBuffer) == 0) {
        _device = Device::Open;
        return true;
    }
    _device = Device::None;
    Console::Warning(fmt::format("no sound device: {}", SDL_GetError()));
    if (hasDriver) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// Music is loaded whole like all else: the library streams only one piece at a time, and ambience sounds beside it.
Mix_Chunk* Mixer::Load(const std::string& name) {
    const auto [known, isNew] = _samples.try_emplace(name, nullptr, &Mix_FreeChunk);
    Samples& samples = known->second;
    if (!isNew) return samples.get();

    const auto file = Resources::Current().FindFile("Sounds/" + name, {".ogg", ".wav"});
    if (!file) {
        Console::Warning("there is no sound " + name);
    } else if (OpenDevice()) {
        samples.reset(Mix_LoadWAV(file->c_str()));
        if (!samples) Console::Warning(fmt::format("cannot read the sound {}: {}", name, Mix_GetError()));
    }
    return samples.get();
}

std::optional<int> Mixer::FreeChannel(const Sound& sound) {
    const int count = static_cast<int>(_channels.size());
    for (int channel = 0; channel < count; ++channel)
        if (!Mix_Playing(channel)) return channel;
    if (count >= MostChannels && !sound.IsEndless) return std::nullopt;
    Mix_AllocateChannels(count + 1);
    _channels.emplace_back();
    return count;
}

std::optional<VoiceId> Mixer::Play(const Sound& sound) {
    Mix_Chunk* samples = Load(sound.Name);
    const auto channel = samples ? FreeChannel(sound) : std::nullopt;
    if (!channel) return std::nullopt;
    _channels[*channel] = {++_lastVoice, sound.Group};
    ApplyVolume(*channel);
    if (Mix_PlayChannel(*channel, samples, sound.IsEndless ? -1 : 0) < 0) return std::nullopt;
    return _lastVoice;
}

std::optional<int> Mixer::ChannelOf(VoiceId voice) const {
    const auto found = std::ranges::find(_channels, voice, &Channel::Voice);
    const int channel = static_cast<int>(found - _channels.begin());
    return found != _channels.end() && Mix_Playing(channel) ? std::optional(channel) : std::nullopt;
}

void Mixer::Stop(VoiceId voice) {
    if (const auto channel = ChannelOf(voice)) Mix_HaltChannel(*channel);
}

// What cannot be played stays, or its Warning would come again.
void Mixer::UnloadSilentSounds() {
    std::erase_if(_samples, [this](const auto& known) {
        for (int channel = 0; channel < std::ssize(_channels); ++channel)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == known.second.get()) return false;
        return known.second != nullptr;
    });
}

void Mixer::SetVolume(VolumeGroup group, float level) {
    _volumes.at(static_cast<std::size_t>(group)) = std::clamp(level, 0.0f, 1.0f);
    for (int channel = 0; channel < std::ssize(_channels); ++channel) ApplyVolume(channel);
}

void Mixer::ApplyVolume(int channel) const {
    const VolumeGroup group = _channels[channel].Group;
    const float level = Volume(VolumeGroup::Master) * (group == VolumeGroup::Master ? 1 : Volume(group));
    Mix_Volume(channel, static_cast<int>(std::lround(level * MIX_MAX_VOLUME)));
}

}  // namespace Engine
