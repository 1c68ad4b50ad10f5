// The home screen in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"

namespace Velmora {

namespace {

void AFrameAtHomeWithEveryEntryAndABubble(benchmark::State& state) {
    constexpr int Frames = 600;
    RunningGame game(Server::WithEvents());
    const auto speech = std::make_shared<GuildMasterHomeMessageConfig>();
    speech->Tag = "T_SKIRMISH_ENERGY";
    speech->Priority = 99;  // before the offers of energy, which hide the events' icons
    speech->ShowGuildMaster = speech->ShowHomeIcons = speech->ShowSeasonPassBanner = true;
    GameServices::GetService<HomeMessages>()->AddOrUpdate("bench", speech);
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
