// What the gifts screen costs with 50 rows.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/shop/gifts/GiftsPanel.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// The opening may take all of this. The change of one gift is held to a fifth of it, 5 ms.
constexpr double OpeningMilliseconds = 25;

// Null while the screen isn't shown. OpenScreen waits for that to end, and the callers after it
// dereference the answer unchecked.
Ref<GiftsPanel> Screen() { return PanelsManager::GetShowedPanel<GiftsPanel>(PanelType::Gifts); }

// Gifts and messages share the 50 rows, so only the missing ones are pushed. With 3 gifts and 4
// messages, row runs from 7 to 49 and adds 43 gifts with the keys 1007 to 1049.
void FillUpTo50Rows(RunningGame& game) {
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    std::string gifts;
    for (std::size_t row = data.Gifts.GetGifts().size() + data.PlayerMessages.GetMessages().size(); row < 50; ++row)
        gifts += fmt::format(R"({}"{}": {{"layout": 1, "sender": -1, "type": 2, "cnt": 5, "ts": {}, "expts": {}}})",
                             gifts.empty() ? "" : ",", 1000 + row, now, now + 3600);
    game.Push(fmt::format(R"({{"gifts": {{{}}}}})", gifts));
}

void OpenScreen(RunningGame& game) {
    PanelsManager::Show(PanelType::Gifts);
    while (!Screen()) game.StepFrames(1);
}

void OpenGiftsWith50Rows(benchmark::State& state) {
    RunningGame game;
    FillUpTo50Rows(game);
    // Stepping until all is at rest keeps the end of one closing out of the next opening.
    const auto close = [&] {
        Screen()->Close();
        game.StepUntilAtRest();
    };
    TimeAgainstBudget(
        state, OpeningMilliseconds, [&] { OpenScreen(game); }, close);
}
BENCHMARK(OpenGiftsWith50Rows)->Iterations(10)->Unit(benchmark::kMillisecond);

void ChangeOneOf50Gifts(benchmark::State& state) {
    RunningGame game;
    FillUpTo50Rows(game);
    OpenScreen(game);
    game.StepFrames(60);
    // The amount grows each time, so each refresh has a new number to show.
    const auto change = [] {
        const auto gift = GameServices::Data()->Gifts.GetNewestGift();
        gift->Amount.Set(gift->Amount.Value + 1);
        Screen()->Refresh();
    };
    TimeAgainstBudget(state, OpeningMilliseconds / 5, change, [&] { game.StepFrames(1); });
}
BENCHMARK(ChangeOneOf50Gifts)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
