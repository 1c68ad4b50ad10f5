#include "engine/base/Files.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/MainLoop.h"
#include "engine/scene/Time.h"
#include "tests/support/engine/EngineTest.h"

#include <SDL_video.h>
#include <csignal>
#include <thread>

namespace Engine {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// Notes what it is told, with the frame's number.
class Witness : public Component {
public:
    std::vector<std::string>* Story = nullptr;
    std::function<void()> InUpdate = [] {};

private:
    void Note(std::string_view what) { Story->push_back(fmt::format("{} {}", Time::Frame(), what)); }
    void OnWake() override {
        Listen(Application::Current().QuittingEvent, [this] { Note("quitting"); });
    }
    void OnUpdate() override { InUpdate(); }
    void OnLateUpdate() override { Note("frame"); }
    void OnDestroy() override { Note("destroyed"); }
    void OnApplicationPause(bool isPaused) override { Note(isPaused ? "paused" : "resumed"); }
    void OnApplicationFocus(bool hasFocus) override { Note(hasFocus ? "focus" : "no focus"); }
};

class PlatformTest : public EngineTest {
protected:
    ~PlatformTest() override { _application.reset(); }  // a witness writes to the last

    void Restart() { _application.emplace(TestOptions(_data)); }
    Witness& AddWitness() {
        SceneObject& object = Root().AddChild("Witness");
        object.SetActive(false);
        Witness& witness = object.Add<Witness>();
        witness.Story = &_story;
        object.SetActive(true);
        return witness;
    }

    std::vector<std::string> _story;
};

TEST_F(PlatformTest, APauseRunsNoFramesAndCountsAsRealTimeOnly) {
    AddWitness();
    _application->SetFocus(true);  // no change
    Step();
    _application->SetPaused(true);
    Step();
    _application->SetFocus(false);
    StepSeconds(2);
    _application->SetPaused(false);
    _application->SetFocus(true);
    StepFrames(2);

    EXPECT_THAT(_story, ElementsAre("1 frame", "2 paused", "2 frame", "2 no focus", "3 focus", "3 resumed", "3 frame",
                                    "4 frame"));
    EXPECT_NEAR(Time::Game(), 4 * SecondsPerFrame, 1e-9);
    EXPECT_NEAR(Time::Real(), 2 + 4 * SecondsPerFrame, 1e-9);
}

TEST_F(PlatformTest, QuittingIsToldOnceAfterTheRunningFrameAndBeforeTheSceneEnds) {
    AddWitness().InUpdate = [&] { _application->Quit(); };
    StepFrames(3);
    Restart();
    EXPECT_THAT(std::exchange(_story, {}), ElementsAre("1 frame", "1 quitting", "1 destroyed"));

    AddWitness();
    Restart();
    EXPECT_THAT(std::exchange(_story, {}), ElementsAre("0 quitting", "0 destroyed")) << "when it simply ends";

    AddWitness();
    _application->SetPaused(true);
    Step();
    _application->Quit();
    Step();
    EXPECT_THAT(_story, ElementsAre("1 paused", "1 frame", "1 quitting")) << "while paused";
}

TEST_F(PlatformTest, WithoutADisplayAFrameCountsAndTakesASixtiethOfASecond) {
    AddWitness().InUpdate = [] {
        if (Time::Frame() == 1) std::this_thread::sleep_for(50ms);
    };
    _application->TargetFrameRate = 1000;
    MainLoop loop(*_application);
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < 8; ++frame) {
        _application->FrameAlarm.Ring();
        loop.PlayFrame();
    }
    EXPECT_GE(std::chrono::steady_clock::now() - start, 150ms) << "no hurry after the slow frame";
    EXPECT_NEAR(Time::Real(), 8 * SecondsPerFrame, 1e-9);

    std::raise(SIGTERM);
    loop.PlayFrame();
    EXPECT_TRUE(_application->HasQuit());
    for (const int number : {SIGINT, SIGTERM}) std::signal(number, SIG_DFL);
}

TEST_F(PlatformTest, WithADisplayTheAlarmEndsOneWait) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ApplicationOptions options = TestOptions(_data);
    options.HasDisplay = true;
    options.WindowSize = Vector2{64, 64};
    _application.emplace(options).TargetFrameRate = 1;
    MainLoop loop(*_application);
    const auto timeOfFrame = [&] {
        const auto start = std::chrono::steady_clock::now();
        loop.PlayFrame();
        return std::chrono::steady_clock::now() - start;
    };
    loop.PlayFrame();
    const std::jthread ringer([&] {
        std::this_thread::sleep_for(20ms);
        _application->FrameAlarm.Ring();
    });
    EXPECT_LT(timeOfFrame(), 500ms);
    EXPECT_THAT(timeOfFrame(), testing::AllOf(testing::Gt(500ms), testing::Lt(1500ms)));

    for (const int number : {SIGINT, SIGTERM}) std::signal(number, SIG_DFL);
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) unsetenv(name);
}

TEST_F(PlatformTest, TheScreenMaySleepUnlessItIsKeptAwake) {
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) setenv(name, "dummy", 1);
    ApplicationOptions options = TestOptions(_data);
    options.HasDisplay = true;
    _application.emplace(options);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    for (const bool keepsAwake : {true, false}) {
        Window::Current().SetKeepsScreenAwake(keepsAwake);
        EXPECT_EQ(!SDL_IsScreenSaverEnabled(), keepsAwake);
    }
    EXPECT_EQ(Device::Current().SoftKeyboardHeight, 0);
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) unsetenv(name);
}

TEST_F(PlatformTest, PreferencesAndTheDeviceIdOutliveTheRun) {
    const std::string id = Device::Current().Id, text = "Zo\xC3\xAB \"\n\xFF";
    Preferences::Current().SetInt("number", INT64_MIN);
    Preferences::Current().SetInt("gone", 1);
    EXPECT_THAT(ReadWholeFile(_data.Path() / "preferences.json").value_or(""), HasSubstr("gone"));
    Preferences::Current().Remove("gone");
    _owner.Listen(_application->QuittingEvent, [&] { Preferences::Current().SetString("text", text); });
    Restart();

    const Preferences& preferences = Preferences::Current();
    EXPECT_EQ(preferences.GetInt("number"), INT64_MIN);
    EXPECT_EQ(preferences.GetString("text"), text);
    EXPECT_EQ(preferences.GetInt("text", 7), 7);
    EXPECT_FALSE(preferences.Has("gone"));
    EXPECT_EQ(Device::Current().Id, id);

    const TemporaryFolder other;
    _application.emplace(TestOptions(other));
    EXPECT_NE(Device::Current().Id, id);
    _application.reset();
}

TEST_F(PlatformTest, UnreadablePreferencesAreSetAside) {
    for (const char* content : {"", R"({"kept": 1)", "[1]", R"({"kept": 1, "other": 1.5})"}) {
        _application.reset();
        _data.Write("preferences.json", content);
        Restart();
        EXPECT_FALSE(Preferences::Current().Has("kept")) << content;
        Restart();
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr("unreadable"))) << content;
        EXPECT_EQ(ReadWholeFile(_data.Path() / "preferences.json.unreadable"), content);
    }
}

TEST_F(PlatformTest, PreferencesThatCannotBeSavedAreTriedAgain) {
    const fs::path file = _data.Path() / "preferences.json";
    fs::remove(file);
    fs::create_directory(file);
    Preferences::Current().SetInt("number", 3);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot save the preferences")));
    fs::remove(file);
    Restart();
    EXPECT_EQ(Preferences::Current().GetInt("number"), 3);
}

TEST_F(PlatformTest, ANewDataFolderIsItsOwnersAloneAndAnOldOneKeepsItsRights) {
    const fs::perms usual = fs::perms::owner_all | fs::perms::group_read | fs::perms::group_exec;
    fs::permissions(_data.Path(), usual);
    Restart();
    EXPECT_EQ(fs::status(_data.Path()).permissions(), usual);

    const fs::path made = _data.Path() / "of/the game";
    { const FolderLock server(made / "localserver"); }  // comes first, and makes all three
    ApplicationOptions options = TestOptions(_data);
    options.DataFolder = made;
    _application.emplace(options);
    for (const fs::path& folder : {made.parent_path(), made, made / "localserver"})
        EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all) << folder;

    const fs::perms likeTmp = fs::perms::all | fs::perms::sticky_bit;
    fs::permissions(_data.Path(), likeTmp);
    EXPECT_THROW(Restart(), std::runtime_error);
    EXPECT_EQ(fs::status(_data.Path()).permissions(), likeTmp);
}

TEST_F(PlatformTest, AnUnreadableSceneIsNotStarted) {
    const TemporaryFolder content;
    content.Write("Scene.json", "{ broken");
    ApplicationOptions options = TestOptions(_data);
    options.Product = "kestrow";
    options.ExtraContent = {content.Path()};
    _application.emplace(options);
    EXPECT_THAT([&] { _application->LoadScene(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr("Kestrow")));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("line 1")));
}

TEST(CommandLineTest, TakesProductAndOptionsInAnyOrder) {
    const auto line = ParseCommandLine({"--data", "velmora", "--size", "450x800", "kestrow", "--picture", "a.png",
                                        "--frames", "10", "--port", "8082"});
    EXPECT_EQ(line.Options.Product, "kestrow");
    EXPECT_EQ(line.Options.DataFolder, "velmora");
    EXPECT_EQ(line.Options.WindowSize, (Vector2{450, 800}));
    EXPECT_EQ(line.Options.ServerPort, 8082);
    EXPECT_EQ(line.Frames, 10);
    EXPECT_EQ(line.Picture, "a.png");
    EXPECT_FALSE(line.Options.HasDisplay);
    EXPECT_TRUE(ParseCommandLine({}).Options.HasDisplay);
}

TEST(CommandLineTest, RefusesWhatMakesNoSense) {
    const std::vector<std::string_view> cases[] = {
        {"--fast"},        {"--fast", "1"},    {"chess"},          {"../content/kestrow"}, {""},
        {"--data"},        {"--data", ""},     {"--frames", "0"},  {"--frames", "3x"},     {"--picture", "a.png"},
        {"--size", "450"}, {"--size", "450x"}, {"--size", "-1x1"}, {"--size", "99999x1"},  {"--data", "--frames"},
        {"--port", "0"},   {"--port", "65536"}};
    for (const auto& arguments : cases)
        EXPECT_THROW(ParseCommandLine(arguments), UsageError) << testing::PrintToString(arguments);
}

}  // namespace
}  // namespace Engine
