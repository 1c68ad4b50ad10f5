/*
 * Exercises work on background threads, from the wait signal of one run up to a whole framework
 * that quits while workers are busy. The pool tests have no frame loop, so actions queued for the
 * main thread run just when a test ticks the dispatcher or raises the quit event. The framework
 * tests step or restart everything together. Background lambdas write into locals of the test, so
 * a test first waits for a free thread, a join or a restart before it reads them or lets them go.
 */
#include "framework/core/threading/RunAside.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {
namespace {

using namespace testing;
using namespace std::chrono_literals;

// Waits for other threads, without running a frame.
[[nodiscard]] bool Soon(const std::function<bool()>& condition) {
    const auto deadline = std::chrono::steady_clock::now() + 10s;
    while (!condition() && std::chrono::steady_clock::now() < deadline) std::this_thread::sleep_for(200us);
    // Asked once more after the deadline, so a condition that came true during the last sleep
    // still counts. A condition with side effects must bear this extra call.
    return condition();
}

// Goes round again after a resume and ends only when Wait gives false, which means shutdown.
void SleepUntilStopped(Dispatcher&, ThreadRun& run) {
    while (run.Wait("work")) continue;
}

TEST(ThreadRunTest, WaitsEndByResumeTimeOrShutdown) {
    std::string states;
    ThreadRun run([&](ThreadStatus status) { states += status == ThreadStatus::Running ? 'R' : 'W'; });
    // Two resumes ahead of any wait leave one signal, not two. The first real wait uses it up and
    // returns at once, so the next one has to last its full 20 ms.
    run.Resume("one");
    run.Resume("two");
    EXPECT_EQ(run.LastDebugInfo(), "Resume() : two");
    EXPECT_TRUE(run.Wait(-5, "never"));
    EXPECT_EQ(run.LastDebugInfo(), "Wait(-5) : never => neglected because of negative wait time");
    EXPECT_TRUE(run.Wait("resumed before"));

    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(run.Wait(20, "the two counted as one"));
    EXPECT_GE(std::chrono::steady_clock::now() - start, 20ms);

    std::jthread stopper([&] {
        // Shutdown must fall inside the wait, so the stopper first looks for the debug text that
        // the wait sets. Had it come earlier, the wait would be neglected and the last W missing
        // from the states.
        EXPECT_TRUE(Soon([&] { return run.LastDebugInfo() == "Wait() : for good"; }));
        run.Shutdown();
    });
    EXPECT_FALSE(run.Wait("for good"));
    // The wait can return while Shutdown is still at work on the other thread. Joining lets it
    // finish before the run is looked at again.
    stopper.join();
    EXPECT_TRUE(run.CancellationToken().stop_requested());
    EXPECT_FALSE(run.Wait(0, "late"));
    EXPECT_FALSE(run.Wait("late"));
    EXPECT_EQ(run.LastDebugInfo(), "Wait() : late => neglected because of shutdown");
    // Both waits that end by resume or time give W and then R, the one ended by shutdown gives W
    // alone. The neglected ones, with -5 or after the shutdown, change no status.
    EXPECT_EQ(states, "WRWRW");
}

// A pool and a dispatcher by themselves.
struct ThreadPoolTest : Test {
    // Throws for an empty action, and gives an empty pointer once the pool has been joined.
    std::shared_ptr<ThreadRun> Start(BackgroundAction action, std::string_view name = "") {
        return Pool.ExecuteActionInBackground(MainThread, std::move(action), name, 0);
    }
    // Waits for exactly this number of free threads, not for at least as many.
    bool BecomeFree(std::size_t count) {
        return Soon([&] { return Pool.GetThreadsInfo().FreeThreads.size() == count; });
    }

    RecordingLogger Log;
    TestClock Clock;
    Event<> QuitEvent;
    Dispatcher MainThread{QuitEvent};
    // Declared last and so destroyed first, while the logger, clock and dispatcher handed to it
    // and its actions still exist.
    ThreadPool Pool{Log, Clock, true};
};

TEST_F(ThreadPoolTest, ThreadsComeBackAndEachRunHasItsOwnSignal) {
    const auto first = Start(SleepUntilStopped, "first"), second = Start(SleepUntilStopped);
    first->Shutdown();
    ASSERT_TRUE(BecomeFree(1));
    second->Shutdown();
    ASSERT_TRUE(BecomeFree(2));
    // The thread that came back last stands first in the list: this is the one of the unnamed
    // second run. The third run takes it, hence thread #2 below.
    EXPECT_EQ(Pool.GetThreadsInfo().FreeThreads[0].CurrentActionName, "(finished) unnamed action");

    const auto third = Start(SleepUntilStopped);
    // The second run is over, but its thread now serves the third. A signal kept by thread instead
    // of by run would stop the wrong action here.
    second->Shutdown();
    EXPECT_FALSE(third->IsShutdown());
    EXPECT_EQ(Pool.GetThreadsInfo().ThreadsInUse.at(0).ThreadName, "Orvadel Thread Pool thread #2");

    EXPECT_TRUE(Pool.IsRunning(true));
    EXPECT_TRUE(Pool.Join(10s));
    EXPECT_FALSE(Pool.IsRunning(true));
    EXPECT_FALSE(Start(SleepUntilStopped));
    // At the join only the third run holds a thread, so there is one line. Neither the idle thread
    // nor the refused start adds another.
    EXPECT_THAT(Log.Lines(), ElementsAre("Info: thread is shutdown, not adding to free"));
}

TEST_F(ThreadPoolTest, MistakesAreReportedAndCostNoThread) {
    EXPECT_THROW(Start(nullptr), std::invalid_argument);
    Start([](Dispatcher&, ThreadRun&) { throw std::runtime_error("broken"); });
    ASSERT_TRUE(BecomeFree(1));
    // The exception has been caught in the background by now, but it is logged only by the next
    // Tick of the pool.
    EXPECT_THAT(Log.Lines(), IsEmpty());
    Pool.Tick();
    const ThreadPool another(Log, Clock, false);
    EXPECT_THAT(Log.Lines(), ElementsAre("Exception: std::runtime_error: broken | Exception in background thread",
                                         "Warning: one or more thread pools already exists, do you really need it?"));
}

TEST_F(ThreadPoolTest, RunningTimeBeginsAnewAfterEachWait) {
    Start([&](Dispatcher&, ThreadRun& run) {
        const auto self = [&] { return Pool.GetThreadsInfo().ThreadsInUse.at(0); };
        std::this_thread::sleep_for(5ms);
        // The test clock has not moved yet, so the running time is measured by real time, whereas
        // the status history below goes by the test clock.
        EXPECT_GE(self().RunningTimeMilliseconds, 5);
        Clock.Advance(2);
        run.NetworkRequestWait();
        EXPECT_EQ(self().RunningTimeMilliseconds, 0);
        EXPECT_TRUE(self().IsWaitingForNetwork);

        // Taken before the resume, and compared with a time read after the running time. So the
        // bound holds on a slow machine too, without a fixed limit.
        const auto resumed = std::chrono::steady_clock::now();
        run.NetworkRequestResume();
        const std::chrono::duration<double, std::milli> running(self().RunningTimeMilliseconds);
        EXPECT_LE(running, std::chrono::steady_clock::now() - resumed);
    });
    ASSERT_TRUE(BecomeFree(1));
    using enum ThreadStatus;
    // The clock advances once, by 2, which the history shows as 2000. The start lies before that
    // step, while the network wait, the resume and the end of the action lie after it.
    EXPECT_THAT(Pool.GetThreadsInfo().FreeThreads[0].StatusChangeHistory,
                ElementsAre(FieldsAre(0, Waiting), FieldsAre(0, Running), FieldsAre(2000, Waiting),
                            FieldsAre(2000, Running), FieldsAre(2000, Waiting)));
}

TEST_F(ThreadPoolTest, ABlockedCallerGetsTrueOnceItsActionHasEndedAndFalseAfterQuit) {
    ConsoleRecorder console;
    int calls = 0;
    // Throws the number of the call as an int. The blocked caller still gets true, since its
    // action has ended, if only by an exception.
    const auto callAndThrow = [&] { throw ++calls; };
    Start([&](Dispatcher& dispatcher, ThreadRun&) {
        EXPECT_TRUE(dispatcher.TryExecuteOnMainThread(callAndThrow));
        EXPECT_TRUE(dispatcher.TryExecuteOnMainThread(callAndThrow));
        EXPECT_FALSE(dispatcher.TryExecuteOnMainThread(callAndThrow));
    });
    ASSERT_TRUE(Soon([&] { return MainThread.QueuedActionsCount() == 1; }));
    EXPECT_THROW(MainThread.Tick(), int);

    // The second call must be in the queue before the quit, otherwise it would be refused like the
    // third.
    ASSERT_TRUE(Soon([&] { return MainThread.QueuedActionsCount() == 1; }));
    MainThread.TryExecuteOnMainThreadAsync(nullptr);
    MainThread.TryExecuteOnMainThreadAsync([&] { calls += 10; });
    QuitEvent();  // goes on after the exception
    ASSERT_TRUE(BecomeFree(1));
    EXPECT_THAT(console.TakeProblems(), SizeIs(1));

    EXPECT_TRUE(MainThread.TryExecuteOnMainThread([&] { calls += 100; }));
    // 1 from the tick, 1 and 10 from the quit, 100 from the direct call. The third call of the
    // background action was refused and adds nothing.
    EXPECT_EQ(calls, 112);
}

using ThreadingTest = FrameworkTest;

TEST_F(ThreadingTest, RunAsideAnswersOnTheMainThreadWhoeverStillAsks) {
    std::vector<int> answers;
    // A wrong thread shows in the number: -1 if the answer comes off the main thread, -2 if the
    // work is done on it. Only 7 means that both were right.
    const auto note = [&](int answer) { answers.push_back(Core().Dispatcher.AmIOnTheMainThread() ? answer : -1); };
    const auto work = [] { return Services::Core()->Dispatcher.AmIOnTheMainThread() ? -2 : 7; };
    {
        // The owner dies at the end of the block, before any step, so its answer must be dropped.
        TestOwner gone;
        RunAside("unwanted", work, gone.Late(note));
    }
    RunAside("wanted", work, _owner.Late(note));
    // Waits for the unwanted work as well, or an answer wrongly delivered later would go unseen.
    ASSERT_TRUE(StepUntil([&] { return !answers.empty() && !IsAnythingUnderWay(); }));
    Quit();
    EXPECT_FALSE(RunAside("too late", work, _owner.Late(note)));

    EXPECT_THAT(answers, ElementsAre(7));
    EXPECT_THAT(Log(), Contains("[BACKGROUND_WORKER] executing action in background: wanted"));
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("too late"))));
}

TEST_F(ThreadingTest, TheWatchdogReportsLongActionsButNotRightAfterAChangeOfFocus) {
    const auto busy = [](Dispatcher&, ThreadRun& run) {
        while (!run.IsShutdown()) std::this_thread::sleep_for(1ms);
    };
    Core().BackgroundWorker.TryExecuteOnBackgroundThread(busy, "within the default");
    Core().BackgroundWorker.TryExecuteOnBackgroundThread(busy, "slow", 1);
    std::this_thread::sleep_for(2ms);

    // A change of focus makes the next check pass over long actions. The second check then reports
    // the slow one, whose limit of 1 ms has run out.
    Core().ApplicationController.NotifyApplicationFocused(true);
    Core().ThreadPoolMonitor.Check();
    EXPECT_THAT(Problems(), IsEmpty());
    Core().ThreadPoolMonitor.Check();
    Quit();
    EXPECT_THAT(Problems(), AllOf(Not(IsEmpty()),
                                  Each(Eq("[THREAD_POOL_MONITOR] thread name: \"slow\" is running for over 1 [ms]"))));
    EXPECT_THAT(Log(), Contains("ERROR INFO: ThreadRun constructor"));
}

TEST_F(ThreadingTest, DispatcherPoolLogAndHubLoseNothingWhenTheQuitComesInTheMiddle) {
    struct Progress {
        int Worker, Round;
    };
    struct Counts {
        int Rounds = 0, Heard = 0, Accepted = 0, Ran = 0;
    };
    // Asks for a thread from inside the log, also at the pool's own lines.
    struct Reporter {
        void OnLine(const LogData& line) {
            // The blank before "round" keeps rounds 13 or 23 from matching.
            if (line.Message.ends_with(" round 3\n") || line.Message.ends_with("not adding to free\n"))
                Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread([](auto&, auto&) {}, "report");
        }
    };
    const auto reporter = std::make_shared<Reporter>();
    Core().Logger.LogAdded.Subscribe(reporter, &Reporter::OnLine);
    std::array<Counts, 4> counts;
    _owner.Listen<Progress>(
        [&](const Progress& progress) { EXPECT_EQ(progress.Round, counts[progress.Worker].Heard++); });

    for (int worker = 0; worker < std::ssize(counts); ++worker) {
        const auto work = [worker, &own = counts[worker]](Dispatcher& dispatcher, ThreadRun& run) {
            do {
                Services::Log().Info(fmt::format("worker {} round {}", worker, own.Rounds));
                // The number is raised only here, so the log line and the event of a round carry
                // the same one.
                Services::Core()->EventsHub.Rise(Progress{worker, own.Rounds++});
                own.Accepted += dispatcher.TryExecuteOnMainThread([&] { ++own.Ran; });
            } while (run.Wait(1, "next round"));
            Console::Info(fmt::format("worker {} has ended", worker));
        };
        Core().BackgroundWorker.TryExecuteOnBackgroundThread(work, "worker");
    }
    // Workers block until the main thread has run their call, so the condition itself has to step
    // the framework.
    EXPECT_TRUE(Soon([&] {
        Step();
        return std::ranges::all_of(counts, [](const Counts& own) { return own.Ran >= 20; });
    }));
    const std::string logPath = Core().LogReader.CurrentLogPath;
    // The workers are still in their loops, so the quit comes between or within their rounds.
    Restart();

    const std::string log = Core().LogReader.Read(logPath).value();
    for (int worker = 0; const Counts& own : counts) {
        EXPECT_EQ(own.Ran, own.Accepted);
        // A round raises its event before its call. In the last round the event may still be heard
        // although the call is refused.
        EXPECT_GE(own.Heard, own.Ran);
        std::size_t place = 0;
        // Each search starts where the last one ended, which proves the order too. A missing line
        // gives npos, from where nothing more is found, so the check after the loop fails.
        for (int round = 0; round < own.Rounds; ++round)
            place = log.find(fmt::format("worker {} round {}\n", worker, round), place);
        EXPECT_NE(log.find(fmt::format("worker {} has ended", worker++), place), log.npos);
    }
}

}  // namespace
}  // namespace Tessane
