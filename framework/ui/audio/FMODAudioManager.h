#pragma once
#include "framework/ui/audio/AudioLoop.h"
#include "framework/ui/audio/IAudioManager.h"
#include "framework/ui/audio/ResettableStudioEventEmitter.h"

namespace Tessane {

struct FMODAudioSettings {
    // The volume groups that the switches act on. Without the first one the switches do nothing, and the stored ones
    // are not read.
    std::optional<VolumeGroup> MasterVcaName = Field("_masterVcaName");
    std::optional<VolumeGroup> SfxVcaName = Field("_sfxVcaName");
    std::optional<VolumeGroup> MsxVcaName = Field("_msxVcaName");
    float OnVolume = Field("_onVolume", 1.0f);
    float OffVolume = Field("_offVolume", 0.0f);
};

// The audio service, from its waking on. A game derives from it to say which music plays when.
class FMODAudioManager : public Component, public IAudioManager {
public:
    static constexpr const char* MUSIC_TAG = "fmod_audio_music_enabled";  // keys of the preferences
    static constexpr const char* SOUND_TAG = "fmod_audio_sound_enabled";

    bool Enabled() const override { return _enabled; }
    void SetEnabled(bool isOn) override;
    bool MusicEnabled() const override { return _musicEnabled; }
    void SetMusicEnabled(bool isOn) override;
    bool SoundsEffectsEnabled() const override { return _soundsEffectsEnabled; }
    void SetSoundsEffectsEnabled(bool isOn) override;

    void PlaySound(SoundEmitter& source, const Owner* context) override;
    void PlayMusic(SoundEmitter& source, const Owner* context) override;
    void StopSound(SoundEmitter& source, const Owner* context) override;

    void PlayMusic(std::string name, const Owner* context = nullptr);  // a file of content/Sounds/; empty: silence
    void StopCurrentMusic() { _music.Stop(); }
    std::string CurrentMusicName() const { return _music.CurrentName(); }

    void TriggerParameter(const std::string& name, float value);

protected:
    virtual const FMODAudioSettings& Settings() const = 0;
    void OnWake() override;

private:
    void SetLevel(std::optional<VolumeGroup> group, bool isOn) const;

    const LoggerWrapper _logger = Services::Log("AUDIO");
    Ref<ResettableStudioEventEmitter> _musicEmitter = Field("_musicEmitter");
    bool _enabled = true, _musicEnabled = true, _soundsEffectsEnabled = true;
    AudioLoop _music{"music"};
};

}  // namespace Tessane
