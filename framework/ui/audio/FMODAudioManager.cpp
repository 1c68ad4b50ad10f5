/*
 * Serves as the audio service: its switches become volumes of mixer groups, music goes through a
 * single AudioLoop, and other sounds play directly on their emitters. The setters for music and
 * effects also write the preferences that OnWake reads in a later run, while the master switch
 * lives only in memory.
 */
#include "framework/ui/audio/FMODAudioManager.h"

#include "engine/platform/Preferences.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Tessane {

void FMODAudioManager::OnWake() {
    // Registered before the early return below, so the service exists even when no master group is
    // named.
    Services::Core()->AddService<IAudioManager>(this);
    _logger.Info(fmt::format("initializing {}", ShortNameOf(typeid(*this))));
    if (!Settings().MasterVcaName) return;
    // A key that was never stored counts as on. The setter writes the value back, so the key
    // exists from then on.
    SetMusicEnabled(Preferences::Current().GetInt(MUSIC_TAG, 1) == 1);
    SetSoundsEffectsEnabled(Preferences::Current().GetInt(SOUND_TAG, 1) == 1);
    SetEnabled(_enabled);
}

void FMODAudioManager::SetEnabled(bool isOn) {
    _enabled = isOn;
    SetLevel(Settings().MasterVcaName, isOn);
}

void FMODAudioManager::SetMusicEnabled(bool isOn) {
    _musicEnabled = isOn;
    SetLevel(Settings().MsxVcaName, isOn);
    Preferences::Current().SetInt(MUSIC_TAG, isOn);
}

void FMODAudioManager::SetSoundsEffectsEnabled(bool isOn) {
    _soundsEffectsEnabled = isOn;
    SetLevel(Settings().SfxVcaName, isOn);
    Preferences::Current().SetInt(SOUND_TAG, isOn);
}

// Needs both the group itself and the master group. Otherwise no volume changes, though the
// callers still keep their flags and preferences. With the default settings, on is 1.0 and off is
// 0.0.
void FMODAudioManager::SetLevel(std::optional<VolumeGroup> group, bool isOn) const {
    const FMODAudioSettings& settings = Settings();
    if (group && settings.MasterVcaName)
        Mixer::Current().SetVolume(*group, isOn ? settings.OnVolume : settings.OffVolume);
}

void FMODAudioManager::PlaySound(SoundEmitter& source, const Owner* context) {
    _logger.Info(fmt::format("playing sound: {}", source.Sound.Name), context);
    source.Play();
}

void FMODAudioManager::PlayMusic(SoundEmitter& source, const Owner* context) {
    // The name goes along as a copy, because the loop replaces the emitter's whole Sound, from
    // which it was taken.
    _music.Play(source, source.Sound.Name, context);
}

void FMODAudioManager::PlayMusic(std::string name, const Owner* context) {
    _music.Play(*_musicEmitter, std::move(name), context);
}

void FMODAudioManager::StopSound(SoundEmitter& source, const Owner* context) {
    // Music that still counted as the current one could not be played again.
    if (_music.IsPlayedBy(source)) return _music.Stop();
    _logger.Info(fmt::format("stopping sound: {}", source.Sound.Name), context);
    source.Stop();
}

void FMODAudioManager::TriggerParameter(const std::string& name, float value) {
    if (name.empty()) return _logger.Warning("trying to trigger empty parameter");
    _logger.Info(fmt::format("setting parameter: {} = {}", name, value));
    Mixer::Current().Parameters[name] = value;
}

}  // namespace Tessane
