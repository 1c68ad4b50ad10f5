/*
 * Drives the audio manager and listens to it through the log and the mixer, since the test has no
 * sound device. The small scene of AudioTest holds the manager, a panels manager and two emitters.
 * A test raises PanelOpenedEvent or changes a switch, then Heard() turns the new log lines into
 * short text such as "+Home -Gain", while volumes and parameters are read from the current mixer.
 * The log is taken away by reading it, so what one step leaves unread shows up in the next one.
 * The last test runs in the whole client instead and tries the popups one after another while
 * battle music plays.
 */
#include "client/shell/audio/FMODAudioManager.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/input/Button.h"
#include "engine/scene/Scene.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// One object plays all the screens in turn: a test sets Kind and WantsMusic and raises the event
// again. It starts as a full screen because a popup leaves the music as it is. The cast is needed
// since Settings() hands out a const reference.
struct AnyScreen : GamePanel {
    AnyScreen() { const_cast<GamePanelSettings&>(Settings()).IsFullScreen = true; }
    PanelType Type() const override { return Kind; }
    bool ShouldPlayMusic() const override { return WantsMusic; }
    PanelType Kind{};
    bool WantsMusic = true;
};

// With tests/content/TestAudioSettings.json.
class AudioTest : public FrameworkTest {
protected:
    AudioTest() { AddManager(); }

    // Has to be called again after Restart(), because _audio and _panels must then refer to the
    // objects of the new scene.
    void AddManager() {
        SceneObject& object = Show(R"({ "FMODAudioManager": { "_settings": "TestAudioSettings",
            "_panelsManager": "Panels", "_musicEmitter": "Music", "_ambientEmitter": "Ambient" }, "children": [
            { "name": "Panels", "active": false, "PanelsManager": { "_panelsRoot": "Panels" } },
            { "name": "Music", "ResettableStudioEventEmitter": {} },
            { "name": "Ambient", "ResettableStudioEventEmitter": {} } ] })");
        _audio = object.Get<FMODAudioManager>();
        _panels = object.Find("Panels")->Get<PanelsManager>();
    }

    // What was played and stopped since the last call: "+Home -Gain".
    std::string Heard() {
        std::vector<std::string> changes;
        for (const std::string& line : TakeLog()) {
            const bool isPlayed = line.find("[AUDIO] playing") != line.npos;
            // The sound's name is the last word of the line, so a line that ends in "playing Gain"
            // would give "+Gain". The changes stay in the order of the log.
            if (isPlayed || line.find("[AUDIO] stopping") != line.npos)
                changes.push_back((isPlayed ? '+' : '-') + line.substr(line.rfind(' ') + 1));
        }
        return fmt::to_string(fmt::join(changes, " "));
    }

    Ref<FMODAudioManager> _audio;
    Ref<PanelsManager> _panels;
};

// The steps build on each other, as each text names only the change from what played before. Home
// and Gain sound together after the second step. The guild replaces Home with Loading but keeps
// Gain, and coming to the same guild screen again changes nothing. The guild screen that wants no
// music brings Home back while in_guild stays 1. Moving a step therefore changes what the later
// ones should expect.
TEST_F(AudioTest, FollowsTheScreens) {
    const struct {
        PanelType Screen;
        bool WantsMusic;
        const char* Heard;
        float InGuild;
    } steps[] = {{PanelType::Confirm, true, "+Home", 0},
                 {PanelType::Main, true, "+Gain", 0},
                 {PanelType::Guild, true, "-Home +Loading", 1},
                 {PanelType::Guild, true, "", 1},
                 {PanelType::Confirm, true, "-Gain", 1},
                 {PanelType::Guild, false, "-Loading +Home", 1},
                 {PanelType::LevelUp, true, "", 0},
                 {PanelType::Guild, true, "-Home +Loading", 1}};
    AnyScreen& screen = SceneObject::Blank()->Add<AnyScreen>();
    for (const auto& step : steps) {
        // The difference of the addresses is the index of the step. It works only because the loop
        // takes the steps by reference; a copy would lie elsewhere.
        SCOPED_TRACE(&step - steps);
        screen.Kind = step.Screen;
        screen.WantsMusic = step.WantsMusic;
        _panels->PanelOpenedEvent(screen);
        EXPECT_EQ(Heard(), step.Heard);
        EXPECT_EQ(Mixer::Current().Parameters["in_guild"], step.InGuild);
    }
    const_cast<GamePanelSettings&>(screen.Settings()).IsFullScreen = false;
    screen.Kind = PanelType::LevelUp;
    _panels->PanelOpenedEvent(screen);
    EXPECT_EQ(Heard(), "");  // a popup keeps what plays
}

// SetEnabled(false) lowers the whole and SetMusicEnabled(false) the music, each from 0.75 to 0.25.
// After the restart the whole is back at 0.75 and the music still at 0.25, so only the latter was
// kept. The second restart shows the same for the effects.
TEST_F(AudioTest, MusicAndEffectsStayOffInTheNextRunButNotTheWhole) {
    // Asks for the current mixer on every call, so that it does not read one from before a
    // restart. Both 0.25 and 0.75 are exact in binary, which is why they can be compared without a
    // tolerance.
    const auto levels = [] {
        const Mixer& mixer = Mixer::Current();
        return std::array{mixer.Volume(VolumeGroup::Master), mixer.Volume(VolumeGroup::Music),
                          mixer.Volume(VolumeGroup::Effects)};
    };
    _audio->SetEnabled(false);
    _audio->SetMusicEnabled(false);
    EXPECT_THAT(levels(), ElementsAre(0.25, 0.25, 0.75));
    Restart();
    AddManager();
    EXPECT_THAT(levels(), ElementsAre(0.75, 0.25, 0.75));
    EXPECT_FALSE(_audio->MusicEnabled());
    _audio->SetMusicEnabled(true);
    _audio->SetSoundsEffectsEnabled(false);
    Restart();
    AddManager();
    EXPECT_THAT(levels(), ElementsAre(0.75, 0.75, 0.25));
}

// Each expected text has four parts divided by "|", one for each moment named above the table.
// With Enable and Disable the sound starts on showing, nothing changes in the first frame,
// switching off stops it and switching on starts it again: "+Gain||-Gain|+Gain". Wake happens once
// and is not repeated when the object comes back, and Custom does not play by itself at any of
// these moments.
TEST_F(AudioTest, PlayAudioActsAtItsMoments) {
    const std::pair<const char*, const char*> cases[] = {
        // on showing | in the first frame | switched off | on again
        {R"("_moment": "Custom")", "|||"},
        {R"("_moment": "Wake")", "+Gain|||"},
        {R"("_moment": "Start", "_stopMoment": "Start")", "|+Gain -Gain||"},
        {R"("_moment": "Disable")", "||+Gain|"},
        {R"("_moment": "Enable", "_stopMoment": "Disable", "_group": "Music")", "+Gain||-Gain|+Gain"}};
    for (const auto& [fields, expected] : cases) {
        // The doubled braces are plain braces of the JSON after formatting; the single pair takes
        // the fields of the case.
        SceneObject& object = Show(fmt::format(
            R"({{ "name": "It", "SoundEmitter": {{ "_event": "Gain" }}, "PlayAudio": {{ "_emitters": ["It"], {} }} }})",
            fields));
        std::string heard = Heard() + '|';
        Step();
        heard += Heard() + '|';
        object.SetActive(false);
        heard += Heard() + '|';
        object.SetActive(true);
        EXPECT_EQ(heard + Heard(), expected) << fields;
    }
    Show(R"({ "PlayAudio": { "_moment": "Wake" } })");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no sounds attached")));
}

// The test has no sound device. A played sound shows by the complaint that it has no file.
TEST_F(AudioTest, TheSharedButtonsTapUnlessTheyAreLocked) {
    for (const char* widget : {"Button", "SecondaryButton", "CloseButton"}) {
        SceneObject& button = Show(fmt::format(R"({{ "use": "Widgets/{}", "anchor": [0.5, 0.5] }})", widget));
        // Checks the old name and puts the widget's own name in its place, so that a tap leaves
        // the complaint that is counted below.
        EXPECT_EQ(std::exchange(button.Get<SoundEmitter>()->Sound.Name, widget), "Tap");
        for (const bool isInteractable : {false, true}) {
            button.Get<Button>()->SetInteractable(isInteractable);
            StepSeconds(0.5);
            Tap(button);
            EXPECT_EQ(Problems().size(), isInteractable ? 1u : 0u) << widget;
        }
        // All three buttons stand at the same anchor, so one has to go before the next can be
        // tapped.
        button.Destroy();
    }
}

TEST_F(ShellTest, PopupsLeaveTheMusicOfABattleAlone) {
    GoHome();
    const auto panels = GameServices::GetService<PanelsManager>();
    const Ref<FMODAudioManager> audio = Scene::Current().FindFirst<FMODAudioManager>();
    const std::set bringSilence{PanelType::PrivacyPolicy, PanelType::SocialLogin};
    const std::set notInVelmora{PanelType::ChooseMountPopup, PanelType::TournamentBattleSummary};
    int popups = 0;
    // Starts at 1, so the type with the value 0 is left out, and the last type is included.
    for (int number = 1; number <= static_cast<int>(LastPanelType()); ++number) {
        const auto type = static_cast<PanelType>(number);
        if (bringSilence.contains(type) || notInVelmora.contains(type)) continue;
        panels->PreloadPanel(type, {});
        ASSERT_TRUE(StepUntil([&] { return static_cast<bool>(panels->FindCurrentPanel(type)); })) << NameOf(type);
        const Ref<GamePanel> panel = panels->FindCurrentPanel(type);
        // A copy, so that generating the settings does not change those of the panel itself.
        GamePanelSettings settings = panel->Settings();
        settings.GenerateSettings({}, *panel);
        const bool isBattle = static_cast<bool>(panel->Object().Get<IsFullScreenCondition>());  // a popup at times
        if (settings.IsFullScreen || isBattle) continue;
        ++popups;
        // Set anew for every popup, so that one which changes the music does not make the next
        // ones fail too.
        audio->PlayMusic("Battle");
        panels->PanelOpenedEvent(*panel);
        EXPECT_EQ(audio->CurrentMusicName(), "Battle") << NameOf(type);
    }
    // Keeps the test from passing because the loop has skipped nearly everything.
    EXPECT_GT(popups, 50);
}

}  // namespace
}  // namespace Velmora
