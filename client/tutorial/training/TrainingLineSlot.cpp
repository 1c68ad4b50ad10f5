/*
 * Extends the battle line slot for trainings: it gets a tag for the tutorial to point at, opens
 * the training screen, and can be lifted above the speech by a canvas of its own.
 */
#include "client/tutorial/training/TrainingLineSlot.h"

#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/TutorialTag.h"
#include "client/tutorial/training/TrainingPanel.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TrainingLineSlot> registered{{"EnterTraining", &TrainingLineSlot::EnterTraining}};

void TrainingLineSlot::Setup(const Bridge::Battle& battle, int lineIndex, bool isMyLine, std::int64_t myGuildId,
                             bool isPreview, std::span<const BattleData> battleUpdates) {
    // Passing its own index makes the comparison in RemoveCanvas hold.
    RemoveCanvas(LineIndex);  // left by a tutorial that was stopped
    BattleLineSlot::Setup(battle, lineIndex, isMyLine, myGuildId, isPreview, battleUpdates);
    _timerSwitch->SetState(lineIndex == InitialTutorial_ServerData::SkirmishLine);
    _tutorialTag->SetupTag("_" + std::to_string(lineIndex));
}

void TrainingLineSlot::EnterTraining() {
    PanelsManager::Show(PanelType::TrainingPanel, TrainingPanel::Config{BattleId});
}

void TrainingLineSlot::AddCanvas(int outpost) {
    constexpr int AboveTheSpeech = 101;
    if (outpost != LineIndex) return;
    // A repeated call reuses the canvas, so there is one to remove.
    if (!_canvas) _canvas = &Object().Add<Canvas>();
    _canvas->OverrideSorting = true;
    _canvas->SortingLayer = SortingLayer::UI;
    _canvas->SortingOrder = AboveTheSpeech;
}

void TrainingLineSlot::RemoveCanvas(int outpost) {
    // Empties the reference before destroying the canvas, so a second call does nothing and
    // AddCanvas can make a new one.
    if (outpost == LineIndex && _canvas) std::exchange(_canvas, {})->DestroyComponent();
}

}  // namespace Velmora
