// What it costs to rebuild the shop.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/shop/ShopPanel.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

void RefreshShopWith60Offers(benchmark::State& state) {
    RunningGame game;
    std::string offers;
    // Odd ids become Gem and even ones Flash, 30 of each. Offer 2 has the price 2 and gives 20
    // gems.
    for (int id = 1; id <= 60; ++id)
        offers +=
            fmt::format(R"({}"{}": {{"typ": "{}", "pid": "gems_80", "pr": {}, "as": 4001, "rw": {{"gems": {}}}}})",
                        id > 1 ? "," : "", id, id % 2 ? "Gem" : "Flash", id, 10 * id);
    game.Push(fmt::format(R"({{"offers": {{{}}}}})", offers));
    PanelsManager::Show(PanelType::Shop);
    const auto shop = [] { return PanelsManager::GetShowedPanel<ShopPanel>(PanelType::Shop); };
    // Refresh is called through the panel, so it must be showed before the timing starts.
    game.StepUntil([&] { return static_cast<bool>(shop()); });
    // Stepping a frame after each refresh keeps work left for the next frame from piling up.
    TimeAgainstBudget(
        state, 5, [&] { shop()->Refresh(/*isActive=*/true); }, [&] { game.StepFrames(1); });
}
BENCHMARK(RefreshShopWith60Offers)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
