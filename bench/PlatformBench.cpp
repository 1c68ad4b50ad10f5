// What the platform's services cost: each step of their start, and keeping the notifications up to date.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/shell/GameServices.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"
#include "services/notifications/NotificationManager.h"
#include "services/reports/Analytics.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// Times whole frames, from the step that makes the analytics hub to the last one. The best time of each counts.
void SlowestStepOfThePlatformsStart(benchmark::State& state) {
    RunningGame game;
    // Twelve steps are timed. Each starts at a value that the first measurement is sure to beat.
    std::vector<double> best(12, 1e9);
    for ([[maybe_unused]] auto round : state) {
        game.StartAgain();
        // The step advances only at the end of the body. Frames before the analytics hub exists
        // are run but not recorded, so they don't use up a step.
        for (std::size_t step = 0; step < best.size();) {
            const auto start = std::chrono::steady_clock::now();
            game.StepFrames(1);
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
            // Asked after the frame, so the frame that makes the hub is itself step 0.
            if (!GameServices::TryGetService<Analytics>()) continue;
            best[step] = std::min(best[step], took.count());
            ++step;
        }
    }
    // The worst of the twelve best times. If a step took 6, 3.5 and 5 ms, it enters with 3.5, so
    // one disturbed round doesn't count against it.
    ReportBudget(state, std::ranges::max(best), 4, "ms");
}
BENCHMARK(SlowestStepOfThePlatformsStart)->Iterations(5)->Unit(benchmark::kMillisecond);

// Times one change of energy and the rescheduling that follows while twenty notifications are
// stored. Their kinds run from kind_0 to kind_19, so none is the energy_full that is rescheduled.
void PlayerUpdateWith20StoredNotifications(benchmark::State& state) {
    RunningGame game;
    LocalDataManager::Notifications stored;
    for (int index = 0; index < 20; ++index)
        stored.push_back(NotificationData{.FireDate = DateTime(std::chrono::years(100)),
                                          .Message = "Your guild needs you. Come back and roll!",
                                          .Title = "Something has happened",
                                          .Type = fmt::format("kind_{}", index)}
                             .ToStored());
    GameServices::LocalData()->ScheduledNotifications.Set(stored);
    const auto scheduler = GameServices::GetService<NotificationManager>();
    std::int64_t updates = 0;
    TimeAgainstBudget(
        state, 0.1,
        [&] {
            // Gives 1, 0, 1 and so on, so each round sets a value that differs from the one
            // before.
            GameServices::Data()->Player.Energy.Set(++updates % 2);
            scheduler->Reschedule("energy_full");
        },
        [&] { game.StepFrames(1); });
}
BENCHMARK(PlayerUpdateWith20StoredNotifications)->Iterations(500)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
