// Looks, figures and portraits in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/portrait/HeroAvatarRenderer.h"
#include "engine/effects/SpriteRenderer.h"
#include "engine/scene/Scene.h"

#include <fmt/format.h>
#include <set>

namespace Velmora {

namespace {

using GameServices::Data;

// Counts the portraits that have arrived, so that the timed loop knows when all are there.
class Counter : public Owner {
public:
    // Each request gets a callback of its own. It ignores the sprite and adds one to Count.
    Callback<Sprite> One() {
        return Late([this] { ++Count; });
    }
    int Count = 0;
};

// Loads all items. They stay loaded for as long as the answer lives.
std::vector<AssetRef> LoadAllItems(RunningGame& game) {
    std::vector<AssetRef> files{Cosmetics::SharedBundle()};
    for (const Bridge::StaticSkin& item : Data()->StaticSkins) files.push_back(Cosmetics::Load(item.AssetMaleId.Value));
    game.StepUntil([&] {
        return std::ranges::all_of(files,
                                   [](const AssetRef& file) { return file->IsCompleted() && !file->IsStandIn(); });
    });
    return files;
}

void FiftyNewPortraits(benchmark::State& state) {
    // Five hairs times five faces make 25 pairs, and the first number of the skin doubles them to
    // 50 looks, no two alike. For n = 32 the skin starts with 18, 178, 99.
    constexpr int Portraits = 50, Hair[] = {70, 121, 178, 276, 277}, Faces[] = {97, 99, 302, 328, 337};
    RunningGame game;
    // Nothing reads this, but it must live to the end, or the files could be loaded anew while the
    // clock runs.
    const auto items = LoadAllItems(game);
    for (int n = 0; n < Portraits; ++n)
        game.Push(fmt::format(R"({{"pinfo": {{"{}": {{"skin": [{}, {}, {}, 13, 35, 161, 0]}}}}}})", 7000 + n,
                              17 + n / 25, Hair[n % 5], Faces[n / 5 % 5]));

    Counter made;
    int frames = 0;
    std::chrono::duration<double, std::milli> longest{};
    for ([[maybe_unused]] auto round : state) {
        for (int n = 0; n < Portraits; ++n)
            GameServices::GetService<HeroAvatarRenderer>()->GetAvatar(7000 + n, true, AvatarEmotion::Normal,
                                                                      made.One());
        // The limit of 5000 frames ends the loop if a portrait never arrives. The label then shows
        // 100 frames each, far above the 10 allowed.
        for (; made.Count < Portraits && frames < 100 * Portraits; ++frames) {
            const auto start = Stopwatch::now();
            game.StepFrames(1);
            // The average would hide a single long frame, so the longest is kept as well.
            longest = std::max<decltype(longest)>(longest, Stopwatch::now() - start);
        }
    }
    // All 50 are asked for at once, so this is the total shared out: 400 frames would be 8 each.
    state.SetLabel(AtMost(static_cast<double>(frames) / Portraits, 10, "frames each") + ", " +
                   AtMost(longest.count(), 33, "ms in the longest frame"));
}
BENCHMARK(FiftyNewPortraits)->Iterations(1)->Unit(benchmark::kMillisecond);

// Reads the push and announces the looks in it. Those of the half who have no mount are announced each time.
void PushOf60KnownFighters(benchmark::State& state) {
    constexpr int Battle = 801;
    RunningGame game;
    GameServices::LocalData()->ObservedBattles.push_back(Battle);
    std::string fighters;
    for (int n = 0; n < 60; ++n)
        fighters += fmt::format(R"({}{{"id": {}, "sc": 5, "skin": [17, 70, 97, 13, 35, 161, 0]{}}})", n > 0 ? ", " : "",
                                7000 + n, n % 2 ? R"(, "horse": {"id": 601, "ts": -1})" : "");
    const std::string push =
        fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"0": [{}]}}}}}}}})", Battle, fighters);
    // The first push makes the 60 fighters known before the clock starts. The timed rounds then
    // read the same text again.
    game.Push(push);
    game.StepFrames(2);
    // Calls the three steps directly instead of stepping a frame, so that the rest of a frame's
    // work isn't in the time.
    TimeAgainstBudget(state, 0.5, [&] {
        Data()->Update(push);
        Scene::Current().TellListeners(typeid(Bridge::BattleLog), &Data()->BattleLog);
        Services::Core()->Dispatcher.Tick();
    });
}
BENCHMARK(PushOf60KnownFighters)->Iterations(500)->Unit(benchmark::kMillisecond);

// Collects the pictures by address. A hero that shares the pictures of the first adds nothing to
// the set, while one with copies of its own makes it grow past the budget, which is the count of
// one hero.
void TwentyHeroesInOneArmour(benchmark::State& state) {
    RunningGame game;
    const auto items = LoadAllItems(game);
    std::set<const Picture*> pictures;
    const auto addHero = [&] {
        const Ref<SceneObject> hero = Instantiate(Template::Load("Widgets/Hero"), Scene::Current().Root());
        hero->SetActive(true);
        hero->Get<HeroRenderer>()->Setup(Bridge::PlayerSkin{17, 70, 97, 13, 35, 161, 0}, {}, 0);
        // While the hero loads, its pieces may not show their final pictures yet, so they are
        // collected only afterwards.
        game.StepUntil([&] { return !hero->Get<HeroRenderer>()->IsLoading(); });
        for (const auto& piece : hero->GetAll<SpriteRenderer>()) pictures.insert(piece->ShownSprite().get());
    };
    // This hero sets the budget. The 19 iterations add the others, which makes twenty.
    addHero();
    const auto ofOne = static_cast<double>(pictures.size());
    for ([[maybe_unused]] auto round : state) addHero();
    ReportBudget(state, static_cast<double>(pictures.size()), ofOne, "pictures");
}
BENCHMARK(TwentyHeroesInOneArmour)->Iterations(19)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
