// A long evening on one line, in Velmora's real scene.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/line/BattlePanel.h"
#include "client/battle/roll/PlayButton.h"
#include "client/shell/rewards/LevelUpPanel.h"
#include "engine/base/Callable.h"
#include "engine/input/Dropdown.h"
#include "engine/input/PointerEvent.h"
#include "engine/scene/Scene.h"
#include "framework/core/DevTools.h"

namespace Velmora {

namespace {

double SceneObjectsCount() {
    int count = 0;
    Scene::Current().Root().ForEachBelow([&](SceneObject&) { ++count; });
    return count;
}

// Waits for the answer, so that the effect of the command has arrived before the next roll is
// pressed.
void Command(RunningGame& game, std::string_view line) {
    GameServices::Game()->ServerActions.ExecuteServerCommand(line);
    game.StepUntil([] { return GameServices::Game()->RequestsInProgressCount() == 0; });
}

// Does nothing if the screen isn't there or is already closing, so it can be called again and
// again while a roll plays.
void CollectLevelUp() {
    const auto screen = PanelsManager::GetShowedPanel<LevelUpPanel>(PanelType::LevelUp);
    if (screen && !screen->IsClosed()) screen->Collect();
}

// Refills the energy by 50 whenever it has run out, so any number of rolls can be made. A roll is
// over only when its request is answered and the button is free again.
void Roll(RunningGame& game, PlayButton& button, int times) {
    for (int roll = 0; roll < times; ++roll) {
        if (GameServices::Data()->Player.Energy.Value == 0) Command(game, "energy 50");
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) button.OnPointer({kind, {}, {}});
        game.StepUntil([] { return GameServices::Game()->RequestsInProgressCount() == 0; });
        // The level-up screen can appear at some point during the roll, so it is looked for after
        // every 30 frames, before the button is asked.
        game.StepUntil([&] {
            game.StepFrames(30);
            CollectLevelUp();
            return button.IsFree();
        });
    }
    game.StepFrames(300);  // what flies has landed
}

void ThousandRolls(benchmark::State& state) {
    RunningGame game;
    const Temporarily forcesSymbols(DevTools::Enabled, true);
    const auto line = [] { return PanelsManager::GetShowedPanel(PanelType::Battle); };
    PanelsManager::Show(PanelType::Battle, BattlePanel::Config{.BattleId = 103, .Line = 9});
    // The screen is null until it is shown, and its button may not be enabled at once, so both are
    // waited for in this order.
    game.StepUntil([&] { return line() && line()->Object().GetBelow<PlayButton>()->IsEnabled(); });
    // Both references point into the open screen. They stay good because this benchmark doesn't
    // close it.
    PlayButton& button = *line()->Object().GetBelow<PlayButton>();
    Dropdown& symbol = *line()->Object().GetBelow<Dropdown>();

    symbol.SetSelectedIndex(static_cast<int>(RollSlotType::BigXp));  // the level-up screen is made early on
    Roll(game, button, 5);
    symbol.SetSelectedIndex(static_cast<int>(RollSlotType::Attack));
    Roll(game, button, 5);
    // The baseline comes after 5 + 5 rolls, when the screens and effects of a roll have been made
    // once. The 990 that follow make a thousand.
    const double objects = SceneObjectsCount();
    const auto bytes = static_cast<double>(game.BytesInUse());
    for ([[maybe_unused]] auto round : state) Roll(game, button, 990);
    // The objects may not grow at all, the memory by 5 percent: from 200 MB to 206 would be 3.
    state.SetLabel(AtMost(SceneObjectsCount(), objects, "scene objects") + ", " +
                   AtMost(100 * (static_cast<double>(game.BytesInUse()) / bytes - 1), 5, "% more memory"));
}
BENCHMARK(ThousandRolls)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

}  // namespace Velmora
