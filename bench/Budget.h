// Puts a figure beside what it may cost, at the end of a benchmark's line.
#pragma once
#include <benchmark/benchmark.h>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Words for a label: "0.3 of 0.5 ms", "1.4 of at least 1.2 times as fast", with "OVER BUDGET" behind a miss.
std::string AtMost(double figure, double budget, std::string_view unit);
std::string AtLeast(double figure, double budget, std::string_view unit);

void ReportBudget(benchmark::State& state, double figure, double budget, std::string_view unit);

// Runs the benchmark's loop over `work`, and reports the mean time. `tidyUp` follows each round and is not counted.
void TimeAgainstBudget(benchmark::State& state, double budgetMilliseconds, const std::function<void()>& work,
                       const std::function<void()>& tidyUp = {});

struct Turn {
    std::function<void()> Work;
    std::function<void()> Prepare{};  // before each Work, and not counted
};

// Runs all turns in each round of the benchmark's loop, and gives the best time of each turn in milliseconds, since
// other work slows a machine for seconds. A benchmark that has UseManualTime gets the first turn's time.
std::vector<double> BestTimes(benchmark::State& state, const std::vector<Turn>& turns);

}  // namespace Engine
