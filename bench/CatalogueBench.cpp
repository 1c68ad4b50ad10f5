// What the index of the item catalogue saves.
#include "bench/Budget.h"
#include "game/model/catalogue/StaticSkins.h"

#include <chrono>
#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::uint64_t ItemCount = 3000;

Bridge::StaticSkins MakeCatalogue() {
    std::string text = "[";
    // The ids run from 1 to ItemCount without a gap, which SecondsToFindAll relies on.
    for (std::uint64_t id = 1; id <= ItemCount; ++id)
        text += fmt::format(R"({{"id": {0}, "n": "Item {0}", "q": {1}, "t": 5, "fm": {0}}},)", id, id % 5);
    CloseJson(text, ']');
    Bridge::StaticSkins skins;
    skins.Read(Document(text).Root(), 1);
    return skins;
}

template <class Find>
double SecondsToFindAll(Find find) {
    const auto start = std::chrono::steady_clock::now();
    // 1237 and 3000 share no factor, so each id comes up exactly once: 1, 1238, 2475, 712 and so
    // on.
    for (std::uint64_t i = 0; i < ItemCount; ++i) benchmark::DoNotOptimize(find(i * 1237 % ItemCount + 1));  // shuffled
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void StaticSkinsGet(benchmark::State& state) {
    const Bridge::StaticSkins skins = MakeCatalogue();
    // Done before the clock starts, so the figure holds only lookups.
    skins.PreloadCache();
    double indexed = 0, searched = 0;
    // Both ways run in each round, so a machine that slows down for a while tends to slow both,
    // and the ratio suffers less than the times.
    for ([[maybe_unused]] auto round : state) {
        indexed += SecondsToFindAll([&](std::uint64_t id) { return skins.Get(id); });
        searched += SecondsToFindAll([&](std::uint64_t id) {
            return skins.FindIf([&](const Bridge::StaticSkin& skin) { return skin.Id.Value == id; });
        });
    }
    // If the index takes 0.1 s and the search 4 s, this gives 2.5.
    ReportBudget(state, 100 * indexed / searched, 5, "% of the time of a search");
}
BENCHMARK(StaticSkinsGet)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
