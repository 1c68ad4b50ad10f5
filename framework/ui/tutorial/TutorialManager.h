#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/ITutorialState.h"
#include "framework/ui/tutorial/Tutorial.h"

namespace Tessane {

class TutorialBlocker;
class TutorialTag;

struct TutorialStepChangedDataSet {};  // raised for each step that is played

enum class TutorialStepState { Unknown, Started, Ended };

// Plays one tutorial at a time; steps that don't wait run through in one call. From its waking it is a service, under
// this type and as ITutorialState. Templates name a derived class.
class TutorialManager : public Component, public ITutorialState {
public:
    // False for none, for a completed one, and while another runs. `onTutorialStart` is called inside.
    bool StartTutorial(std::shared_ptr<Tutorial> tutorial, const std::function<void()>& onTutorialStart = {});
    virtual void StopTutorial();  // does nothing during a stop
    void SaveAndStopTutorial(std::string_view /*reason*/) { StopTutorial(); }

    // True holds the tutorial: from a step's OnStart in that step, from its OnFinish before the next one. False lets it
    // go on at once or, when called inside one of these two actions, as soon as that has returned. Ignored without a
    // tutorial.
    void SetShouldWait(bool shouldWait);
    bool ShouldWait() const { return _shouldWait; }

    bool IsAnyTutorialActive() const override { return _currentTutorial != nullptr; }
    std::optional<TutorialProgress> Progress() const override;
    const Tutorial* CurrentTutorial() const { return _currentTutorial.get(); }
    const TutorialStep* CurrentStep() const { return _currentStep.get(); }
    virtual int GetCurrentStepNo() const { return CurrentStepIndex; }
    const std::string& TutorialTag() const { return _tutorialTag; }  // of the step played last; outlasts a stop
    // Whether a tutorial runs whose step's index is below `stepMin` and above `stepMax`. Negative limits don't count.
    bool ShouldBeHidden(int stepMin, int stepMax) const;

    // For the tags. To be lifted and marked a tag must equal the step's; to end the step it need only contain it.
    void RegisterTag(const Ref<Tessane::TutorialTag>& tutorialTag);
    void TutorialTagSelected(const Ref<Tessane::TutorialTag>& tutorialTag);

    int CurrentStepIndex = 0;

protected:
    void OnWake() override;
    bool IsStopping() const { return _isStopping; }
    virtual void PlayTutorialStep();
    virtual void OnStepChanged();  // once for each step: after its OnStart, before it can finish

private:
    void TryFinishStep();
    void PlayNextStep();
    [[nodiscard]] bool GoesOnAfter(const std::function<void()>& action);
    [[nodiscard]] bool GoesOnAfterStepAction(const std::function<void()>& action);
    void DeactivateTagAndMarkers();

    Ref<TutorialBlocker> _blocker = Field("_blocker", Optional);
    std::vector<Ref<TutorialMarker>> _markers = Field("_markers");

    std::shared_ptr<Tutorial> _currentTutorial;
    std::shared_ptr<const TutorialStep> _currentStep;
    Ref<Tessane::TutorialTag> _currentTag;
    TutorialStepState _stepState = TutorialStepState::Unknown;
    std::string _tutorialTag;
    bool _shouldWait = false, _isInStepAction = false, _isStopping = false;
    int _stops = 0;  // tells one run from the next, even of the same tutorial
};

}  // namespace Tessane
