// What a screen costs while nobody touches it, as a share of one core at sixty frames a second.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/guild/GuildPanel.h"

#include <ctime>

namespace Velmora {

namespace {

void Open(RunningGame& game, PanelType screen, PanelConfig config = {}) {
    PanelsManager::Show(screen, std::move(config));
    game.StepUntil([&] { return static_cast<bool>(PanelsManager::GetShowedPanel(screen)); });
}

void StayAtHome(RunningGame&) {}

// Its halo turns, and the figures behind it breathe.
void OpenSeasonResult(RunningGame& game) {
    game.Control("endseason");
    game.StepUntil(
        [] { return static_cast<bool>(PanelsManager::GetShowedPanel(PanelType::SeasonGuildTrophyAndRewards)); });
}

void OpenChat(RunningGame& game) { Open(game, PanelType::GuildChat); }

void OpenGuild(RunningGame& game) {
    Open(game, PanelType::Guild, GuildPanel::Config{.GuildId = GameServices::Data()->Player.GuildId.Value});
}

void AnUntouchedScreen(benchmark::State& state, void (*open)(RunningGame& game), double budget,
                       Painted painted = Painted::Yes) {
    constexpr int Frames = 600;
    RunningGame game(Server::LoadWorldSettings(), painted);
    open(game);
    for (int round = 0; round < 30; ++round) {  // for its pictures' files
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        game.StepFrames(10);
    }
    for ([[maybe_unused]] auto round : state) {
        const std::clock_t start = std::clock();  // of the processor, so that other programs don't count
        game.StepFrames(Frames);
        const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
        ReportBudget(state, 100 * seconds / (Frames * SecondsPerFrame), budget, "% of a core");
    }
}
BENCHMARK_CAPTURE(AnUntouchedScreen, Popup, &OpenSeasonResult, 15)->Iterations(1);
BENCHMARK_CAPTURE(AnUntouchedScreen, DensePopup, &OpenSeasonResult, 15, Painted::OnADenseScreen)->Iterations(1);
BENCHMARK_CAPTURE(AnUntouchedScreen, Home, &StayAtHome, 6)->Iterations(1);
BENCHMARK_CAPTURE(AnUntouchedScreen, Chat, &OpenChat, 2)->Iterations(1);
BENCHMARK_CAPTURE(AnUntouchedScreen, Guild, &OpenGuild, 2)->Iterations(1);

}  // namespace

}  // namespace Velmora
