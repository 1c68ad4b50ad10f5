#include "devtools/Diagnostics.h"

#include "engine/platform/MainLoop.h"
#include "tests/support/devtools/DevToolsTest.h"

#include <csignal>
#include <thread>

namespace Velmora {
namespace {

using namespace testing;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

bool HasFiles(const fs::path& folder) { return fs::exists(folder) && !fs::is_empty(folder); }

struct DiagnosticsTest : DevToolsTest {
    bool AwaitNoReportLeft() {
        return StepUntil([&] { return !IsAnythingUnderWay() && !HasFiles(_data.Path() / "tessane/error_logs"); });
    }
};

TEST_F(DiagnosticsTest, ErrorsOfTheConsoleReachTheServerOnce) {
    GoHome();
    Tap("Strip/OpenConsole");
    Enter("test.error boom");
    Enter("test.error boom");
    EXPECT_THAT(AwaitReport("errors/0001"),
                AllOf(HasSubstr(R"("player_id":"1001")"), HasSubstr(R"("message":"boom","severity":"4")"),
                      HasSubstr(R"("token_of":1001)"), HasSubstr("log_data.zip")));
    Enter("test.exception");
    EXPECT_THAT(AwaitReport("errors/0002"),
                AllOf(HasSubstr(R"("message":"std::runtime_error: test exception)"), HasSubstr(R"("severity":"5")")));

    EXPECT_THAT(Enter("error.send false"), ElementsAre("False\n"));
    Enter("test.error quiet");
    ASSERT_TRUE(AwaitNoReportLeft());
    EXPECT_FALSE(fs::exists(ReportFolder("errors/0003")));
    EXPECT_THAT(Problems(), ElementsAre("boom", "boom", HasSubstr("test exception"), "quiet"));
}

TEST_F(DiagnosticsTest, AProductionBuildReportsErrorsAndShowsNothing) {
    BecomeProductionBuild();
    GoHome();
    PressKey(Key::LeftOfOne);
    EXPECT_FALSE(Root().Find("DevCanvas"));
    Services::Log().Warning("odd");
    EXPECT_THAT(AwaitReport("errors/0001"),
                AllOf(HasSubstr(R"("message":"odd","severity":"3")"), EndsWith(R"("files":{}})")));
    EXPECT_THAT(Problems(), ElementsAre("odd"));
}

TEST_F(DiagnosticsTest, TheSdkTakesThePlaceOfTheFiles) {
    _content.Write("Tessane/ErrorLoggerSettings.json", R"({ "UseSentry": true, "IgnoredErrors": "dull" })");
    StartAgain();
    Step();
    Services::Log().Error("boom 1");
    Services::Log().Error("dull");
    EXPECT_THAT(Log(),
                AllOf(Contains(StartsWith("will sen (")).Times(1),
                      Contains(AllOf(StartsWith("[ERROR_SDK] Error: boom 1\nuser: 0\n"), HasSubstr("environment: dev"),
                                     HasSubstr("unity/logerror/"), Not(HasSubstr("tessane_converted"))))));
    EXPECT_TRUE(AwaitNoReportLeft());
    EXPECT_THAT(Problems(), SizeIs(2));
}

// The client as the program plays it, with a threshold of half a second.
struct FrozenClientTest : Test {
    FrozenClientTest() {
        Content.Write("Tessane/ErrorLoggerSettings.json",
                      R"({ "AnrDetectedTimeMS": 500, "SendErrorIntervalSeconds": 1 })");
    }

    void Play(int port, const std::function<void(MainLoop&)>& play) {
        ApplicationOptions options = TestOptions(Data);
        options.ExtraContent = {Content.Path()};
        Application application(options);
        application.ServerPort = port;
        MainLoop loop(application);
        application.LoadScene();
        LoadDiagnostics();
        loop.PlayFrame();
        play(loop);
    }
    [[noreturn]] void FreezeAndDie(bool recovers) {
        Play(1, [&](MainLoop& loop) {
            for (int look = 0; look < 2000 && !HasFiles(Data.Path() / "tessane/anr"); ++look)
                std::this_thread::sleep_for(10ms);
            if (!HasFiles(Data.Path() / "tessane/anr")) return;
            for (int frame = 0; recovers && frame < 10; ++frame) loop.PlayFrame();
            std::raise(SIGKILL);
        });
        std::exit(1);
    }

    TemporaryFolder Data, Content;
};

TEST_F(FrozenClientTest, OnlyAFreezeThatKillsIsReportedByTheNextStart) {
    EXPECT_EXIT(FreezeAndDie(true), KilledBySignal(SIGKILL), "");
    EXPECT_FALSE(HasFiles(Data.Path() / "tessane/anr"));
    EXPECT_EXIT(FreezeAndDie(false), KilledBySignal(SIGKILL), "");

    const Server::LocalServer server({.DataFolder = Content.Path()});
    const fs::path report = Content.Path() / "localserver/reports/errors/0001/report.json";
    Play(server.Port(), [&](MainLoop& loop) {
        for (int frame = 0; frame < 1200 && !fs::exists(report); ++frame) loop.PlayFrame();
    });
    EXPECT_THAT(ReadWholeFile(report).value_or(""), HasSubstr(R"("message":"ANR","severity":"5")"));
}

}  // namespace
}  // namespace Velmora
