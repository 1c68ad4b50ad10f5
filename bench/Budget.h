// Puts a figure beside what it may cost, at the end of a benchmark's line.
#pragma once
#include <benchmark/benchmark.h>
#include <functional>
#include <string_view>

namespace Engine {

void ReportBudget(benchmark::State& state, double figure, double budget, std::string_view unit);

// Runs the benchmark's loop over `work`, and reports the mean time. `tidyUp` follows each round and is not counted.
void TimeAgainstBudget(benchmark::State& state, double budgetMilliseconds, const std::function<void()>& work,
                       const std::function<void()>& tidyUp = {});

}  // namespace Engine
