// The screens of a boss event in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/boss/BossEventPanel.h"
#include "client/battle/boss/BossEventRankingPanel.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace Velmora {
namespace {

// value() needs an event that is running now, which is why both benchmarks start their world from
// Server::WithEvents.
std::int64_t EventId() {
    return GameServices::Data()->BattleLog.GetCurrentBossEvent(GameServices::GetCurrentTimestamp()).value();
}

// The steps build on each other: the panel has to be there, a few frames give it time to send
// requests, and only then does a count of 0 mean that they have been answered. The last 30 frames
// let the screen settle.
void Open(RunningGame& game, PanelType type, const PanelConfig& config = {}) {
    PanelsManager::Show(type, config);
    game.StepUntil([&] { return static_cast<bool>(PanelsManager::GetShowedPanel(type)); });
    game.StepFrames(3);
    game.StepUntil([] { return GameServices::Game()->RequestsInProgressCount() == 0; });
    game.StepFrames(30);
}

void TheRankingOf100FightersRedrawn(benchmark::State& state) {
    RunningGame game(Server::WithEvents());
    Open(game, PanelType::BossEventRanking, BossEventRankingPanel::Config{.BossEventId = EventId()});
    std::vector<std::string> strangers;
    // Ids and scores both run from 9000 to 9090, so no two of these share a place in the ranking.
    for (int n = 0; n < 91; ++n)  // beside the guild's nine
        strangers.push_back(fmt::format(R"({{"id": {0}, "nm": "Fighter {0}", "tm": 1, "sc": {0}}})", 9000 + n));
    game.Push(fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"0": [{}]}}}}}}}})", EventId(),
                          fmt::join(strangers, ",")));
    game.StepFrames(30);

    const auto screen = PanelsManager::GetShowedPanel<BossEventRankingPanel>(PanelType::BossEventRanking);
    // This is a single turn with two parts: the redraw is timed, and the two frames before it are
    // not.
    const auto times = BestTimes(state, {{[&] { screen->Redraw(); }, [&] { game.StepFrames(2); }}});
    state.SetLabel(AtMost(times[0], 3, "ms"));
}
BENCHMARK(TheRankingOf100FightersRedrawn)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

void GrowthFrom10To100OpeningsOfABossEvent(benchmark::State& state) {
    Server::WorldSettings world = Server::WithEvents();
    world.ScoreSeconds = 1'000'000;  // a change of places would dress other heroes
    RunningGame game(world);
    // The event that ends at the login gets its card only after a second.
    std::this_thread::sleep_for(std::chrono::seconds(1));
    // Each visit ends on the main screen, so both footprints are taken in the same place and can
    // be compared.
    const auto visit = [&](int count) {
        for (int time = 0; time < count; ++time) {
            Open(game, PanelType::BossEvent, BossEventPanel::Config{.BossEventId = EventId()});
            std::this_thread::sleep_for(std::chrono::milliseconds(20));  // for its files
            game.StepUntilHeroesAreDressed();
            Open(game, PanelType::Main);
            game.StepUntilHeroesAreDressed();
        }
        return game.TakeFootprint();
    };
    // The first ten visits fill what is loaded once and then kept, so that it does not count as
    // growth.
    const Footprint early = visit(10);
    Footprint late;
    for ([[maybe_unused]] auto round : state) late = visit(90);
    // The number of objects may not rise at all. For memory, 200 MB that become 210 MB give 5 %,
    // which is still within the budget.
    state.SetLabel(AtMost(late.Objects, early.Objects, "scene objects") + ", " +
                   AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
}
BENCHMARK(GrowthFrom10To100OpeningsOfABossEvent)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Velmora
