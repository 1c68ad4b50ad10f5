/*
 * Builds the ordered steps that lead the player from the training slot through the preview into a
 * timed skirmish and then to the home button. The preview part talks to the shown panel through
 * OnPreview, the skirmish part through the words of TrainingScript. The step that taps the line
 * and the opening speech share one TrainingEntrance, so the training screen isn't opened twice.
 */
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/steps/TrainingScript.h"
#include "client/tutorial/training/TrainingPreviewPanel.h"
#include "client/tutorial/training/Trainings.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;

constexpr std::int64_t TrainingId = InitialTutorial_ServerData::BattleId;
constexpr float ScrollSeconds = 7, LastRollSeconds = 3;

// Looks the panel up when the action runs, because the step list is built before the preview
// opens. If the preview isn't shown by then, nothing happens.
Action OnPreview(std::function<void(TrainingPreviewPanel&)> action) {
    return [action] {
        if (const auto preview = PanelsManager::GetShowedPanel<TrainingPreviewPanel>(PanelType::TrainingPreview))
            action(*preview);
    };
}

TutorialStep HighlightTrainingBattle() {
    return HighlightTutorialTag("training_slot_-3", "enter training preview").Does(CoverOn).Does([] {
        ShowBubble(BubbleOf("TUTORIAL_8_4", Happy2));
    });
}

TutorialStep ScrollUp() {
    // The list waits the same ScrollSeconds after this step, so a change to one without the other
    // would let the first dialogue overlap the scroll or lag behind it.
    const auto scroll = [](TrainingPreviewPanel& preview) { preview.ScrollUp(ScrollSeconds); };
    return TutorialStep().Numbered("scroll animation").Blocking().Does(OnPreview(scroll));
}

void BumpHeader(TrainingPreviewPanel& preview) { preview.Bump(2); }

void StartSkirmish() {
    if (const auto screen = TrainingScreen()) screen->StartSkirmish();
}

// When the time is up, the dice may be about to stop; a level that they bring shows 1.5 seconds after them.
TutorialStep WaitForLastRoll() {
    return TutorialStep().Holds([] {
        // Asked at once, the condition could pass before a level-up has covered the training
        // panel. After 3 seconds it passes as soon as nothing is in front of that panel, and
        // Release ends the held step.
        TutorialUtils::WaitSeconds(LastRollSeconds, [] {
            TutorialUtils::WaitUntil([] { return IsInFront(PanelType::TrainingPanel); }, Release);
        });
    });
}

TutorialStep SendHome() {
    return HighlightTutorialTag("home_tab_button", "tap home button")
        .ReturnsTo("home after skirmish")
        .InTheLight()
        .Does(BarsDark)
        .Does([] { ShowSpeech({.Tag = "TUTORIAL_10_3", .ShowTapToContinue = false}); })
        .Does(FighterFace(Happy));
}

}  // namespace

StepList Training3_Steps::Get() {
    // The actions made from it share its flag by pointer, so they stay valid after this local is
    // gone. Each call of Get starts with a fresh flag.
    const TrainingEntrance entrance;
    return {
        HighlightTrainingBattle(),
        WaitForOpening(PanelType::TrainingPreview)
            .Does(InitialTutorial_ServerData::CreateTrainingData)
            .Does(FullCoverClear),
        ScrollUp(),
        WaitSeconds(ScrollSeconds),
        Message("TUTORIAL_9_1", Scared).Numbered("dialogue 1").Does(OnPreview(BumpHeader)),
        Message("TUTORIAL_9_2", Happy2)
            .Numbered("dialogue 2")
            .Does(OnPreview(&TrainingPreviewPanel::AddCanvasToOutpost)),
        Message("TUTORIAL_9_3", Happy2)
            .Numbered("dialogue 3")
            .Finally(OnPreview(&TrainingPreviewPanel::RemoveCanvasToOutpost))
            .Finally(HideMessage),
        HighlightTutorialTag("training_line_slot_9", "enter line").ReturnsTo("skirmish").Does(entrance.ByTap()),
        entrance.OpeningSpeech(TrainingId, "TUTORIAL_10_1").At("skirmish").Restores(8).Finally(StartSkirmish),
        WaitUntil([] { return Trainings::IsBattleFinished(TrainingId); }).Numbered("wait for battle finished"),
        WaitForLastRoll(),
        SendHome(),
    };
}

}  // namespace Velmora
