// The chat screen in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/guild/GuildPanel.h"
#include "engine/scene/Scene.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::int64_t LongAgo = 1'000'000'000;

// Writes `count` messages, one for each second from `firstSecond` on. A key is the second with
// nine zeros behind it, and the senders take turns from 101 to 108.
std::string Messages(std::int64_t firstSecond, int count) {
    std::string entries;
    for (int n = 0; n < count; ++n)
        entries += fmt::format(R"({}"_{}000000000": {{"p": {}, "msg": "Message {}, as long as most are, @Rowan"}})",
                               n > 0 ? "," : "", firstSecond + n, 101 + n % 8, n);
    return R"({"chat": {)" + entries + "}}";
}

void Open(RunningGame& game, PanelType screen, PanelConfig config = {}) {
    PanelsManager::Show(screen, std::move(config));
    // Both have to hold in the same frame: the panel is shown, and no request is still on its way.
    game.StepUntil(
        [&] { return PanelsManager::GetShowedPanel(screen) && GameServices::Game()->RequestsInProgressCount() == 0; });
    game.StepFrames(20);
}

void GoHome(RunningGame& game) { Open(game, PanelType::Main); }

// The longest frame from the push until its rows are there, in the best of five tries.
double CostOfMore(int shown, std::int64_t firstSecond, int count) {
    RunningGame game;
    // Larger than any frame time, so the first try replaces it.
    double best = 1e9;
    for (int attempt = 0; attempt < 5; ++attempt) {
        // Each try starts from an empty chat. Otherwise the messages of the try before would still
        // be there, and the push would bring nothing new.
        GameServices::Data()->Chat.Clear();
        // These arrive before the screen opens, so building their rows is not part of the measured
        // frame.
        game.Push(Messages(LongAgo, shown));
        Open(game, PanelType::GuildChat);
        best = std::min(best, game.LongestFrameOfPush(Messages(firstSecond, count)));
        GoHome(game);
    }
    return best;
}

void OneMoreOfThreeHundredMessages(benchmark::State& state) {
    // The 300 messages take the seconds up to LongAgo + 299, so the new one comes right after the
    // last.
    for ([[maybe_unused]] auto round : state) ReportBudget(state, CostOfMore(300, LongAgo + 300, 1), 4, "ms");
}
BENCHMARK(OneMoreOfThreeHundredMessages)->Iterations(1);

void TwentyOlderMessages(benchmark::State& state) {
    // The 20 seconds before LongAgo, so all the new messages belong above the hundred that are
    // shown.
    for ([[maybe_unused]] auto round : state) ReportBudget(state, CostOfMore(100, LongAgo - 20, 20), 30, "ms");
}
BENCHMARK(TwentyOlderMessages)->Iterations(1);

void AHundredVisitsToChatGuildAndSearch(benchmark::State& state) {
    RunningGame game;
    // Counts objects and bytes only after GoHome, so both counts are taken on the main screen.
    const auto visit = [&](int times) {
        for (int n = 0; n < times; ++n) {
            Open(game, PanelType::GuildChat);
            Open(game, PanelType::Guild, GuildPanel::Config{.GuildId = GameServices::Data()->Player.GuildId.Value});
            Open(game, PanelType::GuildSearch);
            GoHome(game);
        }
        double objects = 0;
        Scene::Current().Root().ForEachBelow([&](SceneObject&) { ++objects; });
        return std::pair(objects, static_cast<double>(game.BytesInUse()));
    };
    for ([[maybe_unused]] auto round : state) {
        // The first ten rounds set the level, with all that is loaded once and kept. The 90 after
        // them make up the hundred.
        const auto [objects, bytes] = visit(10);
        const auto [laterObjects, laterBytes] = visit(90);
        // A single object left behind is already a miss, while memory may grow by 5 %.
        state.SetLabel(AtMost(laterObjects - objects, 0, "more objects") + ", " +
                       AtMost(100 * (laterBytes / bytes - 1), 5, "% more memory"));
    }
}
BENCHMARK(AHundredVisitsToChatGuildAndSearch)->Iterations(1);

}  // namespace

}  // namespace Velmora
