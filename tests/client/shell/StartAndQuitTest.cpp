// The game as a process of its own, from its start to its exit code.
#include "engine/base/Files.h"
#include "engine/platform/MainLoop.h"
#include "framework/core/ServiceLocator.h"
#include "tests/support/engine/EngineTest.h"

#include <csignal>
#include <set>
#include <unistd.h>

namespace Velmora {
namespace {

using namespace testing;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

constexpr int PortWithoutServer = 1;  // whatever listens on the usual one is not ours

struct StartAndQuitTest : Test {
    std::set<fs::path> LogFiles() const { return {fs::directory_iterator(Data.Path() / "tessane/logs"), {}}; }
    std::string NewestLog() const { return ReadWholeFile(*LogFiles().rbegin()).value(); }

    TemporaryFolder Data;
};

[[noreturn]] void BecomeTheClient(const char* product, const fs::path& data, const char* option = nullptr,
                                  const char* value = nullptr) {
    const fs::path client = ProgramFolder() / "client";
    unsetenv("DISPLAY");
    execl(client.c_str(), "client", product, "--frames", "10", "--port", std::to_string(PortWithoutServer).c_str(),
          "--data", data.c_str(), option, value, nullptr);
    std::abort();
}

TEST_F(StartAndQuitTest, TenFramesLeaveTheirLogBesideTheFourNewestOldOnes) {
    for (int second = 1; second <= 5; ++second) Data.Write(fmt::format("tessane/logs/100000000{}.log", second), "old");

    EXPECT_EXIT(BecomeTheClient("velmora", Data.Path()), ExitedWithCode(0), "Tessane initialized");

    EXPECT_THAT(LogFiles(), SizeIs(5));
    EXPECT_EQ(LogFiles().begin()->filename(), "1000000002.log");
    EXPECT_THAT(NewestLog(),
                MatchesRegex(R"(\[[0-9.e-]+\] \[[0-9]+\] \[-1\] LOG )"
                             R"(.*\[-1\] Tessane Core Service Locator created)"
                             R"(.*\[0\] Tessane initialized, game version 1\.0\.1\.180)"
                             ".*Device Info\nplatform: android\nmodel: .+\ntype: Desktop\n.*\nid: .+\nlocale:"
                             ".*removed old log files count: 1\n"
                             R"(.*\[10\] application quitting.*)"));
    EXPECT_THAT(NewestLog(), Not(ContainsRegex(R"(\[(WARNING|ERROR|EXCEPTION)\])")));
}

TEST_F(StartAndQuitTest, TheOtherProductStartsTheFrameworkToo) {
    EXPECT_EXIT(BecomeTheClient("kestrow", Data.Path()), ExitedWithCode(0), "Tessane initialized");
}

TEST_F(StartAndQuitTest, EveryRunSavesTheSamePicture) {
    const fs::path first = Data.Path() / "first.png", second = Data.Path() / "second.png";
    for (const fs::path& picture : {first, second})
        EXPECT_EXIT(BecomeTheClient("velmora", Data.Path(), "--picture", picture.c_str()), ExitedWithCode(0), "");
    EXPECT_TRUE(ReadWholeFile(first).value() == ReadWholeFile(second).value());
}

TEST_F(StartAndQuitTest, WhatGoesWrongIsSaidAndShowsInTheExitCode) {
    EXPECT_EXIT(BecomeTheClient("velmora", Data.Path(), "--fast"), ExitedWithCode(2), "Usage: ");

    Data.Write("preferences.json", "{ broken");
    EXPECT_EXIT(BecomeTheClient("velmora", Data.Path(), "--picture", "/dev/null/first.png"), ExitedWithCode(1),
                "cannot write the picture");
    EXPECT_THAT(NewestLog(), ContainsRegex(R"(\[ERROR\] the preferences .* are unreadable)"));
}

TEST_F(StartAndQuitTest, ASecondProgramOnAFolderInUseSaysSoAndEnds) {
    const auto becomeTheServer = [this] {
        const fs::path server = ProgramFolder() / "local_server";
        alarm(10);  // a server that is let in would serve for ever
        execl(server.c_str(), "local_server", "--port", "0", "--data", Data.Path().c_str(), nullptr);
    };
    {
        const Application first(TestOptions(Data));
        EXPECT_EXIT(BecomeTheClient("velmora", Data.Path()), ExitedWithCode(1), "is in use");
        const FolderLock firstServer(Data.Path() / "localserver");
        EXPECT_EXIT(becomeTheServer(), ExitedWithCode(1), "is in use");
    }
    const auto beKilled = [this] {
        const FolderLock lock(Data.Path());
        std::raise(SIGKILL);
    };
    EXPECT_EXIT(beKilled(), KilledBySignal(SIGKILL), "");
    EXPECT_NO_THROW(FolderLock{Data.Path()});
}

TEST_F(StartAndQuitTest, TheServerGoesOnWhenItsLogCannotBeWritten) {
    const fs::path server = ProgramFolder() / "local_server";
    constexpr const char* script = R"(
        read -r listening < <(exec setpriv --pdeathsig KILL "$0" --port 0 2>/dev/full)
        exec 3<>/dev/tcp/127.0.0.1/"${listening##*:}"
        printf 'POST /control HTTP/1.1\r\nContent-Length: 11\r\n\r\nsilence off' >&3
        read -r answer <&3
        [[ $answer == *" 200 "* ]])";
    EXPECT_EXIT(execl("/bin/bash", "bash", "-c", script, server.c_str(), nullptr), ExitedWithCode(0), "");
}

// Plays the game's scene as the program does, and is told to end while `action` runs. Too slow a quit is exit code 3.
[[noreturn]] void QuitDuring(const BackgroundAction& action, const TemporaryFolder& data) {
    std::chrono::steady_clock::time_point toldAt;
    {
        Application application(TestOptions(data));
        application.ServerPort = PortWithoutServer;
        MainLoop loop(application);
        application.LoadScene();
        Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread(action, "long job");
        loop.PlayFrame();
        toldAt = std::chrono::steady_clock::now();
        std::raise(SIGTERM);
        while (!application.HasQuit()) loop.PlayFrame();
    }
    std::exit(std::chrono::steady_clock::now() - toldAt < 2s ? 0 : 3);
}

TEST_F(StartAndQuitTest, ABackgroundActionIsStoppedAndItsLastWordsAreLogged) {
    const auto action = [](Dispatcher&, ThreadRun& run) {
        run.Wait(60'000, "a minute");
        std::this_thread::sleep_for(50ms);
        Services::Log().Info("last words");
    };
    EXPECT_EXIT(QuitDuring(action, Data), ExitedWithCode(0), "");
    EXPECT_THAT(NewestLog(), AllOf(ContainsRegex("application quitting.*last words"), Not(HasSubstr("still runs"))));
}

TEST_F(StartAndQuitTest, AnActionThatIgnoresItsStopIsNamedAndLeftBehind) {
    const auto action = [](Dispatcher& dispatcher, ThreadRun&) {
        for (;; std::this_thread::sleep_for(1ms)) {
            dispatcher.TryExecuteOnMainThreadAsync(nullptr);
            Services::Log().Info("busy");
        }
    };
    EXPECT_EXIT(QuitDuring(action, Data), ExitedWithCode(0), "");
    EXPECT_TRUE(NewestLog().find("[WARNING] background action still runs at quit: long job") != std::string::npos);
}

}  // namespace
}  // namespace Velmora
