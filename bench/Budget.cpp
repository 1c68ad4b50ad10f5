/*
 * Times pieces of work with a steady clock and writes the result into a benchmark's label beside
 * its budget. TimeAgainstBudget takes the mean of one piece of work, while BestTimes takes the
 * best of several for callers that word their own label. Both measure through MillisecondsOf, so a
 * turn's preparation stays outside the clock. A miss only shows in the label and does not fail the
 * benchmark.
 */
#include "bench/Budget.h"

#include <chrono>
#include <fmt/format.h>
#include <limits>

namespace Engine {

namespace {

constexpr std::string_view Missed = "  OVER BUDGET";

double MillisecondsOf(const Turn& turn) {
    if (turn.Prepare) turn.Prepare();
    const auto start = std::chrono::steady_clock::now();
    turn.Work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

// The figure gets four significant digits: 0.31234 of 0.5 becomes "0.3123 of 0.5 ms". A figure
// equal to the budget is no miss.
std::string AtMost(double figure, double budget, std::string_view unit) {
    return fmt::format("{:.4g} of {} {}{}", figure, budget, unit, figure > budget ? Missed : "");
}

std::string AtLeast(double figure, double budget, std::string_view unit) {
    return fmt::format("{:.4g} of at least {} {}{}", figure, budget, unit, figure < budget ? Missed : "");
}

void ReportBudget(benchmark::State& state, double figure, double budget, std::string_view unit) {
    state.SetLabel(AtMost(figure, budget, unit));
}

void TimeAgainstBudget(benchmark::State& state, double budgetMilliseconds, const std::function<void()>& work,
                       const std::function<void()>& tidyUp) {
    double total = 0;
    for ([[maybe_unused]] auto round : state) {
        total += MillisecondsOf({work});
        // Pausing and resuming take time themselves, so rounds without `tidyUp` do without them.
        if (!tidyUp) continue;
        state.PauseTiming();
        tidyUp();
        state.ResumeTiming();
    }
    ReportBudget(state, total / static_cast<double>(state.iterations()), budgetMilliseconds, "ms");
}

std::vector<double> BestTimes(benchmark::State& state, const std::vector<Turn>& turns) {
    constexpr int TriesInARow = 3;  // the first one finds caches and heap as the turn before has left them
    // Infinity lets the first measurement replace it, whatever it is.
    std::vector<double> best(turns.size(), std::numeric_limits<double>::infinity());
    // All iterations are taken as one batch, so this body runs once and can set the time when the
    // best one is known.
    while (state.KeepRunningBatch(state.max_iterations)) {
        for (benchmark::IterationCount round = 0; round < state.max_iterations; ++round)
            for (std::size_t i = 0; i < turns.size(); ++i)
                for (int tries = 0; tries < TriesInARow; ++tries) best[i] = std::min(best[i], MillisecondsOf(turns[i]));
        // The library divides by the iterations: a best time of 2 ms in 10 iterations is set as
        // 0.02 s and shown as 2 ms. At least one turn is needed here.
        state.SetIterationTime(best.front() / 1000 * static_cast<double>(state.max_iterations));
    }
    return best;
}

}  // namespace Engine
