/*
 * Opens and closes the hero editor 100 times and compares the scene's objects and the memory after
 * 10 rounds with those after all 100. What is made once and then kept belongs to the first
 * footprint, so only lasting growth counts. Both footprints are taken after a closing, with the
 * game at rest and the heroes dressed.
 */
#include "bench/Budget.h"
#include "bench/RunningGame.h"

namespace Velmora {
namespace {

void OpenAndCloseTheEditor(RunningGame& game, int count) {
    const auto editor = [] { return PanelsManager::GetShowedPanel(PanelType::HeroEdit); };
    for (int round = 0; round < count; ++round) {
        PanelsManager::Show(PanelType::HeroEdit);
        game.StepUntil([&] { return static_cast<bool>(editor()); });
        game.StepFrames(10);
        game.StepUntilHeroesAreDressed();
        editor()->Close();
        game.StepUntilAtRest();
        game.StepUntilHeroesAreDressed();
    }
}

void GrowthFrom10To100OpeningsOfTheEditor(benchmark::State& state) {
    RunningGame game;
    OpenAndCloseTheEditor(game, 10);
    const Footprint early = game.TakeFootprint();
    for ([[maybe_unused]] auto round : state) OpenAndCloseTheEditor(game, 90);
    const Footprint late = game.TakeFootprint();
    state.SetLabel(AtMost(late.Objects, early.Objects, "scene objects") + ", " +
                   AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
}
BENCHMARK(GrowthFrom10To100OpeningsOfTheEditor)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Velmora
