// The game's real scene against the local server: the way to the home screen, a frame there, and what restarts leave.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/home/BattleSlot.h"
#include "engine/platform/MainLoop.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using GameServices::Data;

void StartToHomeWithAStoredToken(benchmark::State& state) {
    RunningGame game;
    // The constructor has already played as a guest up to the home screen, so this second run
    // finds what the first one stored.
    game.StartAgain();
    const auto playUntilHome = [] {
        // Made anew in each round, because StartAgain replaces the application.
        MainLoop loop(Application::Current());
        for (int frames = 0; !IsHome(); ++frames) {
            if (frames > 1200) throw std::runtime_error("the game does not get home");
            loop.PlayFrame();
        }
    };
    TimeAgainstBudget(state, 2000, playUntilHome, [&] { game.StartAgain(); });
}
BENCHMARK(StartToHomeWithAStoredToken)->Iterations(5)->Unit(benchmark::kMillisecond);

std::string RunningBattles(int count) {
    std::string battles;
    // Each battle has its own r1 and a livets one second earlier than the last; battle 50 lies 50
    // seconds back.
    for (int id = 1; id <= count; ++id)
        battles += fmt::format(
            R"({0}"{1}": {{"guild1": {2}, "guild2": 900, "r1": {1}, "r2": 7, "livets": {3}, "linescnt": 1, "linesec": 900}})",
            id > 1 ? ", " : "", id, Data()->Player.GuildId.Value, GameServices::GetCurrentTimestamp() - id);
    // The opposing guild travels in the same document as the battles that name it.
    return fmt::format(R"({{"guilds": {{"900": {{"n": "Rivals"}}}}, "battle_log": {{{}}}}})", battles);
}

void HomeFrameWith50BattlesWhileTheBarCounts(benchmark::State& state) {
    constexpr int Battles = 50, FramesBeforeACount = 11, FramesOfACount = 55;
    RunningGame game;
    Data()->BattleLog.Clear();
    game.Push(RunningBattles(Battles));
    game.StepFrames(60);
    const auto slots = Scene::Current().Root().GetAll<BattleSlot>();
    // Slots may exist without being active, so only the active ones count. With fewer than 50, the
    // bench would time an emptier screen.
    if (std::ranges::count_if(slots, [](const auto& slot) { return slot->Object().IsActiveInHierarchy(); }) < Battles)
        return state.SkipWithError("the battles are not shown");

    int frames = 0;
    const auto keepCounting = [&] {
        // Pushes on calls 1, 56, 111 and so on, which makes 20 counts in 1,100 frames.
        if (frames++ % FramesOfACount != 0) return;
        // frames has already been raised here, so the first push gives 1010 and the next 1560: the
        // value differs each time and the bar has something to count.
        game.Push(fmt::format(R"({{"player": {{"gems": {0}, "en": {0}}}}})", 1000 + 10 * frames));
        game.StepFrames(FramesBeforeACount);
    };
    // Called once ahead, so that a count is due from the first timed frame.
    keepCounting();
    const auto playFrame = [&] { game.StepFrames(1); };
    TimeAgainstBudget(state, 1, playFrame, keepCounting);
}
BENCHMARK(HomeFrameWith50BattlesWhileTheBarCounts)->Iterations(1100)->Unit(benchmark::kMillisecond);

Footprint AfterRestarts(RunningGame& game, int count) {
    for (int restart = 0; restart < count; ++restart) game.Restart();
    return game.TakeFootprint();
}

void GrowthFrom10To100Restarts(benchmark::State& state) {
    RunningGame game;
    const Footprint early = AfterRestarts(game, 10);
    Footprint late;
    // Ten restarts and these 90 make 100, which holds only for a single iteration.
    for ([[maybe_unused]] auto round : state) late = AfterRestarts(game, 90);
    // Scene objects may not grow at all, memory by 5 percent: 105 bytes after 100 gives 100 *
    // (1.05 - 1) = 5.
    state.SetLabel(AtMost(late.Objects, early.Objects, "scene objects") + ", " +
                   AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
    state.counters["bytes_after_10"] = early.Bytes;
    state.counters["bytes_after_100"] = late.Bytes;
}
BENCHMARK(GrowthFrom10To100Restarts)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
