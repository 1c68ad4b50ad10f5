// The home screen in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/messages/HomeMessages.h"

namespace Velmora {

namespace {

void AFrameAtHomeWithEveryEntryAndABubble(benchmark::State& state) {
    constexpr int Frames = 600;
    RunningGame game(Server::WithEvents());
    game.StepUntil([] { return !GameServices::GetService<HomeMessages>()->ShownKey().empty(); });
    game.StepFrames(Frames);  // its figures are loaded
    for ([[maybe_unused]] auto round : state) {
        const auto start = Stopwatch::now();
        game.StepFrames(Frames);
        const std::chrono::duration<double, std::milli> time = Stopwatch::now() - start;
        ReportBudget(state, time.count() / Frames, 1, "ms");
    }
}
BENCHMARK(AFrameAtHomeWithEveryEntryAndABubble)->Iterations(1);

}  // namespace

}  // namespace Velmora
