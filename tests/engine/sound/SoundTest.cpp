#include "engine/base/Files.h"
#include "engine/sound/SoundEmitter.h"
#include "tests/support/engine/EngineTest.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <thread>

namespace Engine {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// An application without a display is silent, so this one puts the parts together itself. SDL's dummy driver plays
// in real time, into nothing.
class Sounds : public testing::Test {
protected:
    Sounds() { UseDriver("dummy"); }
    ~Sounds() override {
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        EXPECT_THAT(_console.TakeProblems(), testing::IsEmpty());
    }

    static void UseDriver(const char* name) { SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name, SDL_HINT_OVERRIDE); }

    // It stays switched off.
    SoundEmitter& NewEmitter() {
        const Template source = Template::Parse("test", R"({ "SoundEmitter": { "_event": "Tap" } })");
        return *Instantiate(source, _scene.Root())->Get<SoundEmitter>();
    }

    ConsoleRecorder _console;
    TemporaryFolder _content;
    Resources _resources{{_content.Path(), ProjectFolder() / "content"}};
    std::optional<Mixer> _mixer{true};
    Scene _scene;
};

TEST_F(Sounds, EffectsEndAndLoopsGoOnUntilStoppedOrDestroyed) {
    SoundEmitter &music = NewEmitter(), &ambience = NewEmitter(), &effect = NewEmitter();
    music.Sound.IsEndless = ambience.Sound.IsEndless = true;
    music.Play();
    music.Play();
    ambience.Play();
    for (int i = 0; i < 100; ++i) effect.Play();
    for (int waits = 0; waits < 1000 && effect.IsPlaying(); ++waits) std::this_thread::sleep_for(10ms);
    EXPECT_EQ(Mix_Playing(-1), 2);

    music.Stop();
    EXPECT_FALSE(music.IsPlaying());
    EXPECT_TRUE(ambience.IsPlaying());
    ambience.Object().Destroy();
    _scene.EndFrame();
    EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(Sounds, AVoiceThatIsOverDoesNotStopTheNextOneOnItsChannel) {
    const VoiceId first = _mixer->Play({.Name = "Tap", .IsEndless = true}).value();
    _mixer->Stop(first);
    const VoiceId second = _mixer->Play({.Name = "Tap", .IsEndless = true}).value();
    _mixer->Stop(first);
    EXPECT_FALSE(_mixer->IsPlaying(first));
    EXPECT_TRUE(_mixer->IsPlaying(second));
}

TEST_F(Sounds, AGroupsLevelIsMultipliedByTheMasters) {
    _mixer->SetVolume(VolumeGroup::Music, 0.5);
    _mixer->Play({"Tap", VolumeGroup::Music, true});
    _mixer->Play({"Tap", VolumeGroup::Effects, true});
    EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME / 2);
    _mixer->SetVolume(VolumeGroup::Master, 0.5);
    EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME / 4);
    EXPECT_EQ(Mix_Volume(1, -1), MIX_MAX_VOLUME / 2);
}

TEST_F(Sounds, WhatCannotPlayIsOneWarningAndThenSilence) {
    SaveFileSafely(_content.Path() / "Sounds/Broken.wav", "RIFF, and no more of it", _content.Path());
    for (const char* name : {"Missing", "Broken", "Missing", "Broken"}) EXPECT_FALSE(_mixer->Play({name}));
    EXPECT_THAT(_console.TakeProblems(), ElementsAre("there is no sound Missing", HasSubstr("read the sound Broken")));

    UseDriver("none of ours");
    _mixer.emplace(true);
    for (const char* name : {"Tap", "Broken"}) EXPECT_FALSE(_mixer->Play({name}));
    EXPECT_THAT(_console.TakeProblems(), ElementsAre(HasSubstr("no sound device")));
}

TEST_F(Sounds, UnloadingSparesWhatIsPlaying) {
    const auto own = _content.Path() / "Sounds/Own.wav";
    SaveFileSafely(own, *ReadWholeFile(*_resources.FindFile("Sounds/Tap", {".wav", ".ogg"})), _content.Path());
    const VoiceId voice = _mixer->Play({.Name = "Own", .IsEndless = true}).value();
    std::filesystem::remove(own);
    _mixer->UnloadSilentSounds();
    EXPECT_TRUE(_mixer->IsPlaying(voice));

    _mixer->Stop(voice);
    for (int pass = 0; pass < 2; ++pass) {
        _mixer->UnloadSilentSounds();
        EXPECT_FALSE(_mixer->Play({"Own"}));
    }
    EXPECT_THAT(_console.TakeProblems(), ElementsAre("there is no sound Own"));
}

class SoundsWithoutDisplay : public EngineTest {};

TEST_F(SoundsWithoutDisplay, OpenNoDevice) {
    const auto emitter = Show(R"({ "SoundEmitter": { "_event": "Tap" } })").Get<SoundEmitter>();
    emitter->Play();
    EXPECT_FALSE(emitter->IsPlaying());
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO));
}

}  // namespace
}  // namespace Engine
