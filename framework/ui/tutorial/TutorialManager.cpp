/*
 * Runs a tutorial as a state machine: a step's OnStart is called, listeners hear of the step, its
 * OnFinish is called, the index goes up, and the next step plays inside the same call unless
 * something waits. A wait ends through SetShouldWait(false) or a click on the step's tag. Start
 * and step callbacks may stop the tutorial, so they go through GoesOnAfter, whose answer tells the
 * caller whether it may still touch the state. Tags answer the step event by registering, upon
 * which the matching one is lifted and markers are shown.
 */
#include "framework/ui/tutorial/TutorialManager.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/tutorial/TutorialBlocker.h"
#include "framework/ui/tutorial/TutorialMarker.h"
#include "framework/ui/tutorial/TutorialTag.h"

#include <fmt/format.h>

namespace Tessane {

static const Registered<TutorialManager> registered{Unnamed};

void TutorialManager::OnWake() {
    if (!Services::Initialized()) return;
    Services::Core()->AddService(this);
    Services::Core()->AddService<ITutorialState>(this);
}

std::optional<TutorialProgress> TutorialManager::Progress() const {
    if (!_currentStep) return std::nullopt;
    return TutorialProgress{.Version = _currentTutorial->Version(),
                            .StepNo = GetCurrentStepNo(),
                            .TotalSteps = _currentTutorial->TotalSteps(),
                            .StepName = _currentStep->Name,
                            .ReturnToStep = _currentStep->ReturnToStep,
                            .SaveOnEndpoint = _currentStep->SaveOnEndpoint};
}

bool TutorialManager::ShouldBeHidden(int stepMin, int stepMax) const {
    // With limits 5 and 2 this is true during steps 3 and 4; with 3 and -1, during steps 0 to 2.
    // With two negative limits it is true for as long as a tutorial runs.
    return IsAnyTutorialActive() && (stepMin < 0 || CurrentStepIndex < stepMin) &&
           (stepMax < 0 || CurrentStepIndex > stepMax);
}

// ---- Start and stop

bool TutorialManager::StartTutorial(std::shared_ptr<Tutorial> tutorial, const std::function<void()>& onTutorialStart) {
    if (!tutorial || tutorial->IsCompleted() || _currentTutorial) return false;
    _currentTutorial = tutorial;
    CurrentStepIndex = tutorial->InitStep();
    // Input is blocked during both start callbacks; the first step then applies its own
    // BlockInput.
    _blocker->ChangeActive(true);
    if (GoesOnAfter(onTutorialStart) && GoesOnAfter([&] { tutorial->OnStart(); })) PlayTutorialStep();
    return true;
}

void TutorialManager::StopTutorial() {
    if (!_currentTutorial || _isStopping) return;
    const Temporarily stopping(_isStopping, true);
    _blocker->ChangeActive(false);
    Services::Log().Info("Tutorial completed, tutorial type " + _currentTutorial->Type());
    // The tutorial is still set here, so OnFinish can read it, and a StartTutorial from inside it
    // returns false.
    Guard([this] { _currentTutorial->OnFinish(); });
    _currentTutorial = nullptr;
    _currentStep = nullptr;
    _stepState = TutorialStepState::Unknown;
    _isInStepAction = false;
    ++_stops;
    DeactivateTagAndMarkers();
}

// ---- Steps

void TutorialManager::PlayTutorialStep() {
    if (!_currentTutorial || _stepState == TutorialStepState::Started) return;
    _currentStep = _currentTutorial->GetStep(CurrentStepIndex);
    // An index past the last step gives none, which is the normal end.
    if (!_currentStep) return StopTutorial();

    _shouldWait = false;
    _blocker->ChangeActive(_currentStep->BlockInput);
    // Set before OnStepChanged raises its event, since tags answer that by registering and are
    // compared with this.
    _tutorialTag = _currentStep->Tag;
    if (!GoesOnAfterStepAction(_currentStep->OnStart)) return;
    _stepState = TutorialStepState::Started;
    if (GoesOnAfter([this] { OnStepChanged(); })) TryFinishStep();
}

void TutorialManager::OnStepChanged() {
    if (Services::Initialized()) Services::Core()->EventsHub.Rise(TutorialStepChangedDataSet{});
    Services::Log().Info(
        fmt::format("Playing tutorial step index: {}, tutorial type: {}", CurrentStepIndex, _currentTutorial->Type()));
}

void TutorialManager::TryFinishStep() {
    if (_stepState != TutorialStepState::Started || _shouldWait || _isInStepAction) return;
    if (!GoesOnAfterStepAction(_currentStep->OnFinish)) return;
    _stepState = TutorialStepState::Ended;
    // When OnFinish asks for a wait the step stays Ended, and a later SetShouldWait(false) goes on
    // to the next one.
    if (!_shouldWait) PlayNextStep();
}

void TutorialManager::PlayNextStep() {
    ++CurrentStepIndex;
    PlayTutorialStep();
}

void TutorialManager::SetShouldWait(bool shouldWait) {
    if (!_currentTutorial) return;
    _shouldWait = shouldWait;
    if (shouldWait || _isInStepAction) return;
    if (_stepState == TutorialStepState::Started)
        TryFinishStep();
    else
        PlayNextStep();
}

// The action may stop the tutorial and start another. It belongs to the script, which must outlive it. An exception
// is only logged: a machine that stood still would leave the input blocked.
bool TutorialManager::GoesOnAfter(const std::function<void()>& action) {
    const auto script = std::pair(_currentTutorial, _currentStep);
    const int stops = _stops;
    if (action) Guard([&] { action(); });
    // If the action stops one run and starts another, the count goes from 4 to 5, say, and the
    // caller leaves the new run alone.
    return _stops == stops;
}

bool TutorialManager::GoesOnAfterStepAction(const std::function<void()>& action) {
    _isInStepAction = true;
    // The flag is not touched here: the stop has cleared it, and a tutorial started since may have
    // set it for its own action.
    if (!GoesOnAfter(action)) return false;
    _isInStepAction = false;
    return true;
}

// ---- Tags

void TutorialManager::RegisterTag(const Ref<Tessane::TutorialTag>& tutorialTag) {
    if (!_currentStep || _tutorialTag.empty() || tutorialTag->Tag() != _tutorialTag) return;
    // While a tag of this name is lifted, a second one, or the same one again, changes nothing.
    if (_currentTag && _currentTag->Tag() == _tutorialTag) return;

    const auto step = _currentStep;
    std::exchange(_currentTag, tutorialTag)->Deactivate();
    tutorialTag->Activate();
    _blocker->ChangeDark(step->DarkensOthers && tutorialTag->DarkensOthers());
    for (const auto& marker : _markers)
        if (step->ShouldActivateMarker(*marker)) marker->Activate(tutorialTag, step->ShowMarkerDelay);
}

void TutorialManager::TutorialTagSelected(const Ref<Tessane::TutorialTag>& tutorialTag) {
    if (_tutorialTag.empty() || tutorialTag->Tag().find(_tutorialTag) == std::string::npos) return;
    Services::Log().Info("Tutorial tag selected: " + tutorialTag->Tag());
    Input::Current().NoteChangeOf(tutorialTag->Object());  // for the next step, as when one speech follows another
    _shouldWait = false;
    // Comes before the step ends, because the next step may lift its own tag inside TryFinishStep.
    DeactivateTagAndMarkers();
    TryFinishStep();
}

void TutorialManager::DeactivateTagAndMarkers() {
    std::exchange(_currentTag, nullptr)->Deactivate();
    _blocker->ChangeDark(false);
    for (const auto& marker : _markers) marker->Deactivate();
}

}  // namespace Tessane
