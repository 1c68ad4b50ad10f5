// The game's real scene against the local server: the way to the home screen, a frame there, and what restarts leave.
#include "bench/Budget.h"
#include "bench/OptionsWith.h"
#include "client/account/SocialLoginPanel.h"
#include "client/battle/BattleSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Console.h"
#include "engine/platform/MainLoop.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "localserver/LocalServer.h"

#include <malloc.h>

extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();  // null without a sanitizer

namespace Velmora {

namespace {

using namespace std::chrono_literals;
using GameServices::Data;
using Stopwatch = std::chrono::steady_clock;

bool IsHome() { return static_cast<bool>(PanelsManager::GetShowedPanel(PanelType::Main)); }

std::size_t AllocatedBytes() {
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
    const auto heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

// A guest who stands on his home screen.
class RunningGame {
public:
    RunningGame() {
        Console::SetQuiet(true);  // each run prints its first lines, verbose or not
        StartAgain();
        GameServices::LocalData()->PrivacyPolicyAccepted.Set(true);
        const auto login = [] { return PanelsManager::GetShowedPanel<SocialLoginPanel>(PanelType::SocialLogin); };
        StepUntil([&] { return static_cast<bool>(login()); });
        login()->PlayAsGuest();
        StepUntilAtRest();
    }
    ~RunningGame() { Console::SetQuiet(false); }

    void StartAgain() {  // another run on the same data folder, before its first frame
        ApplicationOptions options = OptionsWith(_data);
        options.ServerPort = _server.Port();
        _application.emplace(options);
        Preferences::Current().SetInt("vl_log_verbose", 0);
        _application->LoadScene();
    }

    void Restart() {
        GameServices::Game()->GameActions.Restart();
        StepUntil([] { return !IsHome(); });
        StepUntilAtRest();
    }

    void Push(const std::string& document) {
        const int before = Data()->UpdateNumber();
        _server.Control("push " + document);
        StepUntil([&] { return Data()->UpdateNumber() > before; });
    }

    void StepFrames(int frames) {
        for (int frame = 0; frame < frames; ++frame) _application->Step();
    }

    // Of the whole process, without the list of requests that the server keeps: that is as large as its copy.
    std::size_t BytesInUse() const {
        const std::size_t all = AllocatedBytes();
        const auto requests = _server.Requests();
        return all - (AllocatedBytes() - all);
    }

private:
    // Faster than the main loop, but leaving time to the other threads.
    void StepUntil(const std::function<bool()>& condition) {
        for (const auto deadline = Stopwatch::now() + 20s; !condition(); _application->Step()) {
            if (Stopwatch::now() > deadline) throw std::runtime_error("the game does not get on");
            _application->FrameAlarm.WaitUntil(Stopwatch::now() + 1ms);
        }
    }

    void StepUntilAtRest() {
        StepUntil([] { return IsHome() && GameServices::Game()->RequestsInProgressCount() == 0; });
        StepFrames(60);
    }

    TemporaryFolder _data;
    Server::LocalServer _server;
    std::optional<Application> _application;
};

void StartToHomeWithAStoredToken(benchmark::State& state) {
    RunningGame game;
    game.StartAgain();
    const auto playUntilHome = [] {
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
    for (int id = 1; id <= count; ++id)
        battles += fmt::format(
            R"({0}"{1}": {{"guild1": {2}, "guild2": 900, "r1": {1}, "r2": 7, "livets": {3}, "linescnt": 1, "linesec": 900}})",
            id > 1 ? ", " : "", id, Data()->Player.GuildId.Value, GameServices::GetCurrentTimestamp() - id);
    return fmt::format(R"({{"guilds": {{"900": {{"n": "Rivals"}}}}, "battle_log": {{{}}}}})", battles);
}

void HomeFrameWith50BattlesWhileTheBarCounts(benchmark::State& state) {
    constexpr int Battles = 50, FramesBeforeACount = 11, FramesOfACount = 55;
    RunningGame game;
    Data()->BattleLog.Clear();
    game.Push(RunningBattles(Battles));
    game.StepFrames(60);
    const auto slots = Scene::Current().Root().GetAll<BattleSlot>();
    if (std::ranges::count_if(slots, [](const auto& slot) { return slot->Object().IsActiveInHierarchy(); }) < Battles)
        return state.SkipWithError("the battles are not shown");

    int frames = 0;
    const auto keepCounting = [&] {
        if (frames++ % FramesOfACount != 0) return;
        game.Push(fmt::format(R"({{"player": {{"gems": {0}, "en": {0}}}}})", 1000 + 10 * frames));
        game.StepFrames(FramesBeforeACount);
    };
    keepCounting();
    const auto playFrame = [&] { game.StepFrames(1); };
    TimeAgainstBudget(state, 1, playFrame, keepCounting);
}
BENCHMARK(HomeFrameWith50BattlesWhileTheBarCounts)->Iterations(1100)->Unit(benchmark::kMillisecond);

struct Footprint {
    double Objects = 0;
    double Bytes = 0;
};

Footprint AfterRestarts(RunningGame& game, int count) {
    for (int restart = 0; restart < count; ++restart) game.Restart();
    Footprint footprint{.Bytes = static_cast<double>(game.BytesInUse())};
    Scene::Current().Root().ForEachBelow([&](SceneObject&) { ++footprint.Objects; });
    return footprint;
}

void GrowthFrom10To100Restarts(benchmark::State& state) {
    RunningGame game;
    const Footprint early = AfterRestarts(game, 10);
    Footprint late;
    for ([[maybe_unused]] auto round : state) late = AfterRestarts(game, 90);
    state.SetLabel(AtMost(late.Objects, early.Objects, "scene objects") + ", " +
                   AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
    state.counters["bytes_after_10"] = early.Bytes;
    state.counters["bytes_after_100"] = late.Bytes;
}
BENCHMARK(GrowthFrom10To100Restarts)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
