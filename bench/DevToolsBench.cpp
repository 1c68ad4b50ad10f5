/*
 * Measures what the error logger and the console cost the thread that plays the game. Two
 * benchmarks hand errors to an ErrorLogger and learn from the number of files in the reports
 * folder when a report has been written; the third adds lines to a console that is already full.
 * The services have to run before a logger can be made, so each benchmark starts a framework or a
 * game first.
 */
#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "bench/RunningGame.h"
#include "devtools/console/ConsoleBehaviour.h"
#include "engine/content/Resources.h"
#include "framework/core/files/FileStorage.h"
#include "framework/errors/ErrorLogger.h"
#include "framework/errors/ErrorLoggerSettings.h"

#include <fmt/format.h>
#include <thread>

namespace Velmora {
namespace {

std::shared_ptr<ErrorLogger> MakeErrorLogger() {
    return std::make_shared<ErrorLogger>(
        *Services::Core(), *Resources::Current().LoadSettings<ErrorLoggerSettings>("Tessane/ErrorLoggerSettings"));
}

std::size_t ReportCount() {
    return Services::Core()->FileStorage.GetAllFilesInDirectory(ErrorReportsFolder).value().size();
}

// Each error is a new one, and comes while no report is being written.
void ReportAnErrorOf10000Characters(benchmark::State& state) {
    const RunningFramework framework;
    const auto logger = MakeErrorLogger();
    LogData line{Priority::Error, "[1.5] [1700000000] [90] [ERROR] "};
    while (line.Message.size() < 10'000) line.Message += R"({"guild": [12, "The Northern Tower"]}, )";
    // Counts the errors handed over so far. It starts at 0, so the folder has to be empty at the
    // beginning.
    std::size_t reports = 0;
    const auto awaitReport = [&] {
        // Waits until there are as many files as errors, so that the next error does not meet a
        // report still to come.
        for (++reports; ReportCount() < reports;) std::this_thread::yield();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // One more letter makes the next message differ from all before it.
        line.Message += 'x';
    };
    TimeAgainstBudget(
        state, 0.2, [&] { logger->OnLogAdded(line); }, awaitReport);
}
BENCHMARK(ReportAnErrorOf10000Characters)->Iterations(50)->Unit(benchmark::kMillisecond);

void AddALineToAConsoleOf1000(benchmark::State& state) {
    RunningFramework framework;
    const Ref<SceneObject> console = Instantiate(Template::Load("DevTools/Console"), Scene::Current().Root());
    console->SetActive(true);
    const Ref<ConsoleBehaviour> window = console->GetBelow<ConsoleBehaviour>();
    // Goes on counting through the timed rounds, so no two lines are alike.
    int number = 0;
    const auto add = [&] {
        window->AddText(Priority::Info, fmt::format("line {} of what the console has printed", ++number));
    };
    while (number < 1000) add();
    // The window is shown only after it has been filled, and the step below lets it deal with the
    // 1000 lines before the clock runs.
    window->Object().SetActive(true);
    framework.Step();
    TimeAgainstBudget(state, 2, add, [&] { framework.Step(); });
}
BENCHMARK(AddALineToAConsoleOf1000)->Iterations(50)->Unit(benchmark::kMillisecond);

void PlayWhileAReportWithALogOf10MBIsWritten(benchmark::State& state) {
    // Set before the game starts, and put back when the benchmark ends.
    const Temporarily withTheWholeLog(DevTools::Enabled, true);
    RunningGame game;
    // A number padded to 99 digits and a line break make 100 bytes, and 100,000 of these are the
    // 10 MB.
    for (int line = 0; line < 100'000; ++line)
        Services::Core()->LogReader.Write(fmt::format("{:099}\n", line * 7919LL));
    std::chrono::duration<double, std::milli> longest{};
    for ([[maybe_unused]] auto round : state) {
        const auto logger = MakeErrorLogger();
        // Taken before the error is logged, so the cost of the call itself falls into the first
        // span.
        auto frameBegan = Stopwatch::now();
        logger->OnLogAdded({Priority::Error, "boom"});
        game.StepUntil([&] {
            const auto now = Stopwatch::now();
            // Each check measures the time since the one before: the exchange hands out the old
            // start and stores the new one.
            longest = std::max<decltype(longest)>(longest, now - std::exchange(frameBegan, now));
            return ReportCount() > 0;
        });
    }
    ReportBudget(state, longest.count(), 33, "ms for the longest frame");
}
BENCHMARK(PlayWhileAReportWithALogOf10MBIsWritten)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Velmora
