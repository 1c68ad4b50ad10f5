/*
 * Checks a logger that passes each accepted line to its subscribers, writes it to a file in the
 * background and shows it on the engine's console, from which other lines come back into the log.
 * Start must run before lines are kept and before _io can be used. The console side waits for a
 * tick of _dispatcher, the file for a thread of _pool. A guard at the start of the logger's own
 * console lines keeps them from going round in a circle.
 */
#include "framework/core/log/Logger.h"

#include "engine/base/Files.h"
#include "framework/core/events/EventsHub.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/log/EngineConsoleLogViewer.h"
#include "framework/core/log/EngineLogsConnector.h"
#include "framework/core/log/LogIo.h"
#include "framework/core/threading/ConcurrentQueue.h"
#include "framework/core/threading/Dispatcher.h"
#include "framework/core/threading/ThreadPool.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/FullDiskFileSystem.h"

#include <sstream>

namespace Tessane {
namespace {

using namespace std::chrono_literals;
using namespace testing;

// The three clocks of FixedClocks give this beginning of each line: seconds since startup, Unix
// time and frame.
const std::string Guard(Logger::LOOP_GUARD_PREFIX), Times = "[12.5] [1700000000] [7] ";
const std::string LogFile = "tessane/logs/1700000000.log";

struct FixedClocks : IUnixTimeProvider, ITimestampGenerator, IFrameCountProvider {
    std::int64_t GetUnixTimeSeconds() const override { return 1700000000; }
    double GetSecondsFromStartup() const override { return 12.5; }
    int GetFrameCount() const override { return 7; }
};

// Lines can arrive from several threads, hence the queues. OnLog cuts the clock values off by
// length, so a message must be at least that long.
struct Heard {
    void OnLog(const LogData& line) { Log.Enqueue(line.Message.substr(Times.size())); }
    void OnConsole(const ConsoleLine& line) { Console.Enqueue(line.Text); }
    ConcurrentQueue<std::string> Log, Console;
};

struct Placed : Owner {
    std::string Describe() const override { return "Canvas.Icon"; }
};

std::vector<std::string> Take(ConcurrentQueue<std::string>& queue) {
    // Copying and clearing are separate steps: a line that another thread adds between them would
    // be lost, so call this when the other threads are quiet.
    const auto lines = queue.CopyToArray();
    queue.Clear();
    return lines;
}

bool Eventually(const std::function<bool()>& condition) {
    // Gives up after 10,000 sleeps of at least 1 ms, so after 10 seconds or more. The condition is
    // asked once more at the end and must therefore stay true once it is.
    for (int attempt = 0; attempt < 10'000 && !condition(); ++attempt) std::this_thread::sleep_for(1ms);
    return condition();
}

class LoggerTest : public EngineTest {
protected:
    LoggerTest() {
        // The storage reports to the logger, and the logger writes through the storage. Neither
        // can get the other at construction, so this half of the circle is closed here.
        _storage.SetLogger(&*_logger);
        _storage.SetEventsHub(&_hub);
    }
    // The pool's threads must end before the members they work with are destroyed.
    ~LoggerTest() override { EndThreads(); }

    void Start() {
        _io = &_logger->Initialize(_worker);
        _viewer.Initialize(&_dispatcher);
        _logger->LogAdded.Subscribe(_heard, &Heard::OnLog);
        Console::LineEvent().Subscribe(_heard, &Heard::OnConsole);
    }
    void EndThreads() { EXPECT_TRUE(_pool.Join(10s)); }
    void WaitForTheWriter() {
        // An assertion that fails here leaves this helper but not the test that called it.
        ASSERT_TRUE(Eventually([&] { return _io->GetLogsToSaveCount() == 0; }));
    }
    std::string OnDisk() { return ReadWholeFile(_data.Path() / LogFile).value_or(""); }
    std::vector<std::string> Logged() {  // with all that comes back from the console
        _dispatcher.Tick();
        return Take(_heard->Log);
    }

    FixedClocks _clocks;
    FullDiskFileSystem _disk;
    FileStorage _storage{_disk, _data.Path()};
    EngineConsoleLogViewer _viewer;
    std::optional<Logger> _logger{std::in_place, _clocks, _clocks, _clocks, _storage, _viewer};
    Dispatcher _dispatcher{_application->QuittingEvent};
    ThreadPool _pool{*_logger, _clocks, false};
    BackgroundWorker _worker{_pool, _dispatcher, *_logger};
    EventsHub _hub{*_logger, _dispatcher};
    // Optional, like the logger, so that a test can end it early; it refers to the logger and has
    // to go first.
    std::optional<EngineLogsConnector> _connector{std::in_place, *_logger};
    std::shared_ptr<Heard> _heard = std::make_shared<Heard>();
    LogIo* _io = nullptr;
};

TEST_F(LoggerTest, TheFileBeginsWithItsOwnLineAndIsWrittenInTheBackground) {
    _logger->Info("too early");
    Start();
    _logger->GetWrapper("NET").Info("lone \xED\xA0\x80 surrogate");
    WaitForTheWriter();
    // The match stops after the first digit of the day because the moment falls on the 14th in UTC
    // and on the 15th in zones far enough east.
    EXPECT_THAT(OnDisk(), StartsWith(Times + "LOG 2023-11-1"));
    // The comparison takes in the whole rest of the file, so it also shows that "too early" was
    // not kept. The three bytes of the surrogate become a single bar.
    EXPECT_EQ(OnDisk().substr(OnDisk().find('\n') + 1), Times + "[NET] lone | surrogate\n");
}

TEST_F(LoggerTest, ProblemsFollowTheirContextDetailsAndStackAndAreWrittenOnce) {
    Start();
    const Placed icon;
    const auto stack = AllOf(StartsWith("Stacktrace:\n"), HasSubstr("  at "));

    _logger->Info("plain", &icon);
    EXPECT_THAT(Logged(), ElementsAre("Context: Canvas.Icon\n", "plain\n"));
    _logger->Warning("odd", {"one", "two"}, &icon);
    // The message comes last, after what explains it. Logged ticks the dispatcher first, so a
    // warning that came back from the console would show up here as a second one.
    EXPECT_THAT(Logged(), ElementsAre("Context: Canvas.Icon\n", "WARNING INFO: one\n", "WARNING INFO: two\n", stack,
                                      "[WARNING] odd\n"));
    _logger->GetWrapper("NET").Error("wrong", {"one"});
    EXPECT_THAT(Logged(), ElementsAre("ERROR INFO: one\n", stack, "[ERROR] [NET] wrong\n"));
    _logger->Exception(std::make_exception_ptr(std::runtime_error("broken")), {"one"});
    EXPECT_THAT(Logged(), ElementsAre("EXCEPTION INFO: one\n", stack, "[EXCEPTION] std::runtime_error: broken\n"));

    // On the console the context stands at the end of the same line, and an exception arrives
    // wrapped with the original inside.
    EXPECT_THAT(Problems(), ElementsAre(Guard + Times + "[WARNING] odd [Canvas.Icon]", EndsWith("[NET] wrong"),
                                        AllOf(HasSubstr("look at inner exception"), HasSubstr("broken"))));
}

TEST_F(LoggerTest, WhatBearsTheLoopGuardIsDropped) {
    Start();
    const auto inner = std::make_exception_ptr(std::runtime_error("broken"));
    _logger->Info(Guard + "echo");
    _logger->Warning(Guard + "echo", {"detail"});
    _logger->Error(Guard + "echo");
    _logger->Exception(LoggedException::Wrap(inner));
    // An exception is dropped even with the guard in the middle of its text, as when a wrapped one
    // is thrown anew. The plain message after it bears the guard in the middle too and is kept.
    _logger->Exception(std::make_exception_ptr(std::runtime_error("rethrown LoggedException: " + Guard)));
    _logger->Info("a LoggedException begins with " + Guard);
    EXPECT_THAT(Logged(), ElementsAre(StartsWith("a LoggedException")));
}

TEST_F(LoggerTest, WithoutVerboseModeOnlyProblemsReachTheConsole) {
    Start();
    _logger->Info("shown");
    _logger->IsVerboseMode = false;
    _logger->Info("hidden");
    _logger->Warning("odd");
    // The console waits for the tick inside Logged, even for lines from this thread.
    EXPECT_EQ(_heard->Console.Count(), 0);
    EXPECT_THAT(Logged(), Contains("hidden\n"));
    // "shown" appears although verbose mode is off by the time of the tick: what counts is the
    // mode at the moment of logging.
    EXPECT_THAT(Take(_heard->Console), ElementsAre(Guard + Times + "shown", EndsWith("[WARNING] odd")));
    EXPECT_THAT(Problems(), SizeIs(1));
}

TEST_F(LoggerTest, TheConsolesLinesComeIntoTheLogAndAreNotEchoed) {
    Start();
    // The entry differs from the exception's text in case and still matches.
    _connector->SetErrorsToHideCallStack({"STD::RUNTIME_ERROR: Known"});
    Console::Info("plain");
    Console::Warning("odd");
    // Joined at once, so the line of the other thread has a fixed place in the order.
    std::jthread([] { Console::Error("wrong"); }).join();
    Console::Exception(std::make_exception_ptr(std::runtime_error("new")));
    Console::Exception(std::make_exception_ptr(std::runtime_error("known")), "Canvas");
    EXPECT_THAT(Logged(), ElementsAre("plain\n", "[WARNING] odd\n", "[ERROR] wrong\n",
                                      StartsWith("[EXCEPTION] std::runtime_error: new\n  at "),
                                      StartsWith("EXCEPTION INFO: hidden stacktrace\n  at "),
                                      "[EXCEPTION] std::runtime_error: known [Canvas]\n"));
    // Five calls, five lines: an echo would make it more. Four of them are problems, since the
    // plain one is not.
    EXPECT_EQ(_heard->Console.Count(), 5);
    EXPECT_THAT(Problems(), SizeIs(4));

    _connector.reset();
    Console::Info("unheard");
    EXPECT_THAT(Logged(), IsEmpty());
}

TEST_F(LoggerTest, NoLineOfAnyThreadIsLostAtQuit) {
    constexpr int Threads = 4, Lines = 300;
    Start();
    {
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < Threads; ++thread)
            threads.emplace_back([this, thread] {
                for (int line = 0; line < Lines; ++line) _logger->Info(fmt::format("{} {}", thread, line));
            });
        EXPECT_THAT(_io->ReadCurrent(), testing::Optional(HasSubstr("LOG ")));
        // The pool ends while the four threads may still be logging, so later lines have no
        // background writer and must reach the file another way.
        EndThreads();
    }
    _logger->Info("the very last");
    _connector.reset();
    // What still waits must be on disk when the logger is gone.
    _logger.reset();

    std::vector<int> next(Threads);
    std::istringstream file(OnDisk());
    for (std::string text; std::getline(file, text);) {
        int thread = 0, line = 0;
        // The file's first line and "the very last" do not begin with two numbers and are passed
        // over. For the others, each thread's numbers must follow one another without a gap, up to
        // 300.
        if (std::istringstream(text.substr(Times.size())) >> thread >> line) {
            EXPECT_EQ(line, next.at(thread)++);
        }
    }
    EXPECT_THAT(next, Each(Lines));
    EXPECT_THAT(OnDisk(), EndsWith("the very last\n"));
}

TEST_F(LoggerTest, AFullDiskCostsLinesAndNothingElse) {
    // The listener can be called only once the dispatcher ticks, which happens in Logged at the
    // end.
    _owner.Listen<DiskIsFullEventData>([] { ADD_FAILURE() << "the log announced a full disk"; });
    _disk.IsFull = true;
    Start();
    _logger->Info("lost with the first line");
    EXPECT_FALSE(_io->ReadCurrent());

    _disk.IsFull = false;
    _logger->Info("room");
    // The line must be on disk before the disk is full again; the second wait likewise makes sure
    // that "lost" is tried while it is full.
    WaitForTheWriter();
    _disk.IsFull = true;
    _logger->Info("lost");
    WaitForTheWriter();
    _disk.IsFull = false;
    _logger->Info("room again");

    // The file lacks its own first line, which was lost and is not written again. ReadCurrent also
    // brings the waiting "room again" to disk, as nothing waits for the writer here.
    EXPECT_THAT(_io->ReadCurrent(), Times + "room\n" + Times + "room again\n");
    // Subscribers heard the four lines, including the two lost to the file, and no complaint about
    // the disk.
    EXPECT_THAT(Logged(), SizeIs(4));
}

TEST_F(LoggerTest, AFileThatCannotBeOpenedIsComplainedOfOnce) {
    _data.Write("tessane/logs", "a file in the folder's place");
    Start();
    _logger->Info("waits");
    EXPECT_FALSE(_io->ReadCurrent());
    EndThreads();
    // Both the background writer and ReadCurrent may have met the obstacle by now, yet there is
    // one complaint.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("tessane/logs")));

    _storage.RemoveFile("tessane/logs");
    // Unlike lines that meet a full disk, those that wait for a file to open are kept and written
    // once it does.
    EXPECT_THAT(_io->ReadCurrent(), testing::Optional(HasSubstr("waits\n")));
}

TEST_F(LoggerTest, TheOldestFilesAreTrimmed) {
    // Written out of order, so that the names and not the order of writing must decide which are
    // oldest.
    for (const char digit : std::string("351624"))
        _data.Write(fmt::format("tessane/logs/160000000{}.log", digit), "old");
    Start();
    WaitForTheWriter();

    // Of the six old files 1 and 2 go and four stay. The current file is not counted among the
    // four, and it cannot be removed.
    EXPECT_EQ(LogFilesCleaner(*_io).CleanUp(4), 2);
    EXPECT_EQ(LogFilesCleaner(*_io).CleanUp(4), 0);
    EXPECT_FALSE(_io->RemoveLogFile(LogFile));
    EXPECT_THAT(_io->GetLogFilePaths(),
                ElementsAre(EndsWith("3.log"), EndsWith("4.log"), EndsWith("5.log"), EndsWith("6.log"), LogFile));
    EXPECT_EQ(_io->Read("tessane/logs/1600000003.log"), "old");
}

}  // namespace
}  // namespace Tessane
