// The line screen in Velmora's real scene, with every place taken.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/line/BattlePanel.h"
#include "client/battle/roll/PlayButton.h"
#include "client/hero/LevelUpPanel.h"
#include "engine/base/Callable.h"
#include "engine/input/Dropdown.h"
#include "engine/input/PointerEvent.h"
#include "framework/core/DevTools.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace Velmora {
namespace {

using GameServices::Data;
using GameServices::Game;

// Scores and OpenFullLine both use these two, so that what is pushed lands on the line that is
// shown.
constexpr std::int64_t BattleId = 101;
constexpr int Line = 9;

// Strangers with ids from 9000 on, on alternating sides, each with the given score. The first two own the line.
std::string Scores(int fighters, int score) {
    // For n = 3 the entry has id 9003, tm 2 and ow 0. The format {:d} writes the bool n < 2 as 1
    // or 0, not as a word.
    std::vector<std::string> entries;
    for (int n = 0; n < fighters; ++n)
        entries.push_back(
            fmt::format(R"({{"id": {}, "tm": {}, "ow": {:d}, "sc": {}, "skin": [17, 70, 97, 13, 35, 161, 0]}})",
                        9000 + n, 1 + n % 2, n < 2, score));
    return fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"{}": [{}]}}}}}}}})", BattleId, Line,
                       fmt::join(entries, ","));
}

// Makes 180 frames in at least 300 ms of real time. Frames alone would pass too quickly for files
// that load beside them. Each round waits for the requests again, since the frames of the round
// before may have sent new ones.
void Rest(RunningGame& game) {
    for (int round = 0; round < 30; ++round) {
        game.StepUntil([] { return Game()->RequestsInProgressCount() == 0; });
        std::this_thread::sleep_for(std::chrono::milliseconds(10));  // for the figures' files
        game.StepFrames(6);
    }
}

// The screen is opened and at rest before the eight strangers arrive, and the second rest gives
// their figures time to load.
void OpenFullLine(RunningGame& game) {
    PanelsManager::Show(PanelType::Battle, BattlePanel::Config{.BattleId = BattleId, .Line = Line});
    Rest(game);
    game.Push(Scores(8, 1));
    Rest(game);
}

void AFrameOfTheLineWithTenHeroesInMotion(benchmark::State& state) {
    constexpr int Frames = 25;  // they are still on their way
    RunningGame game;
    OpenFullLine(game);
    int score = 1;
    // Prepares each turn: 60 frames for the last attack to end, a higher score for all eight
    // strangers, and two frames for the new attack to begin. Without the higher score the push
    // would bring no news.
    const auto letAllAttack = [&] {
        game.StepFrames(60);
        game.Push(Scores(8, ++score));
        game.StepFrames(2);
    };
    const auto times = BestTimes(state, {{[&] { game.StepFrames(Frames); }, letAllAttack}});
    // The best turn covers 25 frames, so 20 ms would be 0.8 ms a frame.
    state.SetLabel(AtMost(times[0] / Frames, 1, "ms a frame"));
}
BENCHMARK(AFrameOfTheLineWithTenHeroesInMotion)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

void AnotherPlayersScoreOnTheLine(benchmark::State& state) {
    RunningGame game;
    OpenFullLine(game);
    int score = 1;
    // Starts at the largest double, so that the first measurement replaces it. The best of the ten
    // rounds is the one least disturbed by other programs.
    double best = std::numeric_limits<double>::max();
    for ([[maybe_unused]] auto round : state) {
        // Only the stranger 9000 is named here, with a score one higher than in the round before.
        best = std::min(best, game.LongestFrameOfPush(Scores(1, ++score)));
        game.StepFrames(90);
    }
    state.SetLabel(AtMost(best, 1, "ms in the frame that shows it"));
}
BENCHMARK(AnotherPlayersScoreOnTheLine)->Iterations(10)->Unit(benchmark::kMillisecond);

// Expects the battle screen to be open, and its callers to have switched DevTools::Enabled on so
// that the chosen symbol is forced. The button that it returns belongs to that screen, so the
// reference is good only while the screen lasts.
PlayButton& PressForRoll(RollSlotType symbol) {
    SceneObject& screen = PanelsManager::GetShowedPanel(PanelType::Battle)->Object();
    PlayButton& button = *screen.GetBelow<PlayButton>();
    screen.GetBelow<Dropdown>()->SetSelectedIndex(static_cast<int>(symbol));
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) button.OnPointer({kind, {}, {}});
    // The callers wait for the button to become free. If no roll had begun, they would stop at
    // once and measure nothing.
    if (button.IsFree()) throw std::runtime_error("the roll is refused");
    return button;
}

void AWholeFrameOfARollWithTenHeroes(benchmark::State& state) {
    RunningGame game(Server::LoadWorldSettings(), Painted::Yes);
    OpenFullLine(game);
    const Temporarily forcesSymbols(DevTools::Enabled, true);
    std::vector<double> times;
    for ([[maybe_unused]] auto round : state) {
        const PlayButton& button = PressForRoll(RollSlotType::Attack);
        while (!button.IsFree()) times.push_back(game.TimeFrame());
        // These frames lie between two rolls and aren't added to the times.
        game.StepFrames(60);
    }
    // Once sorted, the middle entry is the median and the last one the longest. The list has
    // entries, since PressForRoll throws if the button is still free.
    std::ranges::sort(times);
    state.SetLabel(AtMost(times[times.size() / 2], 5, "ms in the median") + ", " +
                   AtMost(times.back(), 33, "ms in the longest"));
}
BENCHMARK(AWholeFrameOfARollWithTenHeroes)->Iterations(5)->Unit(benchmark::kMillisecond);

// Rolls a symbol that opens no screen of its own. Closes the level-up, and the guild's ranking after it.
void Roll(RunningGame& game, RollSlotType symbol, int count) {
    for (int roll = 0; roll < count; ++roll) {
        const PlayButton& button = PressForRoll(symbol);
        game.StepUntil([] { return Game()->RequestsInProgressCount() == 0; });
        // Looks only every 30 frames, and collects or closes whatever screen has come up before it
        // asks whether the button is free. A screen that is already closing is left alone, so
        // nothing is collected twice.
        game.StepUntil([&] {
            game.StepFrames(30);
            const auto levelUp = PanelsManager::GetShowedPanel<LevelUpPanel>(PanelType::LevelUp);
            if (levelUp && !levelUp->IsClosed()) levelUp->Collect();
            const auto ranking = PanelsManager::GetShowedPanel(PanelType::GuildRankingPositionChangedPanel);
            if (ranking && !ranking->IsClosed()) ranking->Close();
            return button.IsFree();
        });
    }
    game.StepFrames(300);
}

void GrowthFrom10To1000Rolls(benchmark::State& state) {
    RunningGame game;
    // Given once for all 1000 rolls, since Roll doesn't refill the energy here and PressForRoll
    // throws when a roll is refused.
    Game()->ServerActions.ExecuteServerCommand("energy 2000");
    OpenFullLine(game);
    const Temporarily forcesSymbols(DevTools::Enabled, true);
    Roll(game, RollSlotType::BigXp, 5);  // so that the level-up screen is made by then
    Roll(game, RollSlotType::Attack, 5);
    // Rolls earn season points, and the screen has a row for each reached reward of attack points: reach them all.
    const auto footprint = [&] {
        game.Push(R"({"player": {"spass": {"pts": 1000000}}})");
        Rest(game);
        return game.TakeFootprint();
    };
    // Taken after 5 + 5 rolls; the later one follows 990 more. Both go through the same push and
    // rest, so the reward rows are in both and don't count as growth.
    const Footprint early = footprint();
    for ([[maybe_unused]] auto round : state) Roll(game, RollSlotType::Attack, 990);
    const Footprint late = footprint();
    state.SetLabel(AtMost(late.Objects, early.Objects, "scene objects") + ", " +
                   AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
}
BENCHMARK(GrowthFrom10To1000Rolls)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Velmora
