#include "bench/Budget.h"

#include <chrono>
#include <fmt/format.h>

namespace Engine {

void ReportBudget(benchmark::State& state, double figure, double budget, std::string_view unit) {
    state.SetLabel(fmt::format("{:.4g} of {} {}{}", figure, budget, unit, figure > budget ? "  OVER BUDGET" : ""));
}

void TimeAgainstBudget(benchmark::State& state, double budgetMilliseconds, const std::function<void()>& work,
                       const std::function<void()>& tidyUp) {
    std::chrono::duration<double, std::milli> total{};
    for ([[maybe_unused]] auto round : state) {
        const auto start = std::chrono::steady_clock::now();
        work();
        total += std::chrono::steady_clock::now() - start;
        if (!tidyUp) continue;
        state.PauseTiming();
        tidyUp();
        state.ResumeTiming();
    }
    ReportBudget(state, total.count() / static_cast<double>(state.iterations()), budgetMilliseconds, "ms");
}

}  // namespace Engine
