// The second training of Velmora's tutorial, which a restart returns to.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/battle/roll/PlayButton.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/input/PointerEvent.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/support/client/FindTagged.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

constexpr int SecondTraining = 72, HeldRoll = 76;

int StepIndex() { return GameServices::TutorialManager()->CurrentStepIndex; }

Ref<SceneObject> WaitForTagged(RunningGame& game, std::string_view tag) {
    game.StepUntil([tag] { return !FindTagged(tag).empty(); });
    return FindTagged(tag).front();
}

void RestartAndHoldARoll(RunningGame& game) {
    game.Control(fmt::format("tutorial {}", SecondTraining));
    GameServices::Game()->GameActions.Restart();
    game.StepUntil([] { return !IsAnyTutorialActive(); });
    WaitForTagged(game, "training_next_dialogue")->Get<TutorialTag>()->OnClick();
    game.StepFrames(2);
    PlayButton& button = *WaitForTagged(game, "training_play_button")->Get<PlayButton>();
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) button.OnPointer({kind, {}, {}});
    game.StepUntil([] { return StepIndex() == HeldRoll && GameServices::Game()->RequestsInProgressCount() == 0; });
}

void AFrameOfAHeldRoll(benchmark::State& state) {
    RunningGame game(Server::PlayedWorld("velmora"));
    RestartAndHoldARoll(game);
    TimeAgainstBudget(state, 1, [&] { game.StepFrames(1); });
}
BENCHMARK(AFrameOfAHeldRoll)->Iterations(500)->Unit(benchmark::kMillisecond);

void GrowthFrom2To10RestartsInATraining(benchmark::State& state) {
    RunningGame game(Server::PlayedWorld("velmora"));
    const auto after = [&](int restarts) {
        for (int i = 0; i < restarts; ++i) RestartAndHoldARoll(game);
        return game.TakeFootprint();
    };
    for ([[maybe_unused]] auto round : state) {
        const Footprint early = after(2), late = after(8);
        state.SetLabel(AtMost(late.Objects - early.Objects, 0, "more objects") + ", " +
                       AtMost(100 * (late.Bytes / early.Bytes - 1), 5, "% more memory"));
    }
}
BENCHMARK(GrowthFrom2To10RestartsInATraining)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Velmora
