// What it costs to ask for every badge while nothing changes.
#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerChests.h"
#include "game/runtime/rules/PlayerInventory.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

#include <fmt/format.h>
#include <numeric>

namespace Velmora {

namespace {

// The player owns every third item, and 1000 * 3 is just ItemCount, so each owned id is in the
// catalogue.
constexpr int ItemCount = 3000, OwnedCount = 1000, OfferCount = 300, ChestCount = 20, TierCount = 32;

// Joins what `make` gives for the ids from 1 to `count` with commas. Two calls of `withId` become
// {"id": 1},{"id": 2}, and a count of 0 gives an empty text.
template <class Make>
std::string Repeat(int count, Make make) {
    std::string text;
    for (int id = 1; id <= count; ++id) text += (id > 1 ? "," : "") + make(id);
    return text;
}

// Each update brings one part of the data: `list` writes it as an array, `map` as an object whose
// keys `make` writes itself.
void Fill(Bridge::Root& root) {
    const auto list = [&](std::string_view key, int count, auto make) {
        // Doubled braces are fmt's way to print a single one.
        root.Update(fmt::format(R"({{"{}": [{}]}})", key, Repeat(count, make)));
    };
    const auto map = [&](std::string_view key, int count, auto make) {
        root.Update(fmt::format(R"({{"{}": {{{}}}}})", key, Repeat(count, make)));
    };
    const auto withId = [](int id) { return fmt::format(R"({{"id": {}}})", id); };

    // Every fifth item is free, and every tenth a mount.
    list("static_skins", ItemCount, [](int id) {
        return fmt::format(R"({{"id": {0}, "q": {1}, "t": {2}, "fm": {0}, "ff": {0}}})", id, id % 5, id % 10 + 1);
    });
    map("player_skins", OwnedCount, [](int no) { return fmt::format(R"("{}": {{"c": 1}})", no * 3); });
    map("offers", OfferCount, [](int id) {
        constexpr const char* Types[] = {"Gem", "DailyFree", "PromoSeasonAll", "Flash", "Chain"};
        // Each of the five types gets 60 of the 300 offers: id 1 is a DailyFree, id 5 a Gem.
        return fmt::format(R"("{}": {{"typ": "{}"}})", id, Types[id % std::size(Types)]);
    });
    list("static_shops", 10, withId);
    list("static_chests", ChestCount, withId);
    list("static_seasonpasses", TierCount,
         [](int no) { return fmt::format(R"({{"season_no": 1, "no": {0}, "pts": {0}}})", no); });
    // The season names the same chest ids, 1 to 20, as static_chests above.
    root.Update(fmt::format(R"({{"season": {{"no": 1, "chests": [{}]}}}})", Repeat(ChestCount, withId)));
    // The player's 100 pts lie above those of all tiers, which go from 1 to 32.
    root.Update(R"({"player": {"id": 42, "lvl": 5, "spass": {"pts": 100, "tkn_n": -1}}})");
}

// The worst case: the player has seen everything, so no question can stop early.
void AllBadges(benchmark::State& state) {
    const RunningFramework framework;
    JsonFileLocalDataStorage storage(*Services::Core(), "VL", "storage.dat");
    LocalDataManager settings(Services::Log(), storage, Services::Core()->EventsHub);
    Bridge::Root root;
    Fill(root);
    PlayerInventory inventory(root, settings, Services::Log("GAME"));
    const PlayerSeasonPass seasonPass(root, settings);
    PlayerOffers offers(root, settings);
    PlayerChests chests(root, settings);

    // Adding the answers, unlike ||, asks all four questions even when the first says yes, so each
    // call does the same work.
    const auto countBadges = [&] {
        return inventory.IsSomethingNew() + offers.IsSomethingNew() + chests.IsSomethingNew(/*keysAmount=*/1) +
               seasonPass.ShouldShowBadge();
    };
    settings.SeasonPointsChangedTs.Set(1);
    // Before anything is marked as seen, three of the four must say yes. That shows that the data
    // were read and can raise badges at all.
    const bool wereNew = countBadges() == 3 && root.StaticSeasonPass.Size() == TierCount;

    LocalDataManager::SkinIds all(ItemCount);
    std::iota(all.begin(), all.end(), 1);
    settings.SeenSkins.Set(all);
    // This goes through all 3000 ids, whatever their kind.
    for (const std::uint64_t id : all) inventory.SetMountCopyAsSeen(root.StaticSkins.Get(id).get());
    offers.MarkAsSeenAll();
    chests.MarkAsSeenAll();
    // Nothing above marks the season pass as seen, so its own answer has to be no for the sum to
    // reach 0. Without both checks, a mistake in the JSON would pass for a quick result.
    if (!wereNew || countBadges() != 0) return state.SkipWithError("the data are not what they should be");

    TimeAgainstBudget(state, 1, [&] { benchmark::DoNotOptimize(countBadges()); });
}
BENCHMARK(AllBadges)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
