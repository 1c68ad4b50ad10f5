// Templates of tests name SampleTutorialManager, SampleTutorialTag and SampleTutorialMarker in place of the game's.
#pragma once
#include "framework/ui/tutorial/TutorialManager.h"

namespace Tessane {

struct SampleTutorial : Tutorial {
    int Version() const override { return 15; }
    int InitStep() const override { return FirstStep; }
    std::string Type() const override { return "Sample"; }
    bool IsCompleted() const override { return Completed; }
    const TutorialSteps& Steps() const override { return List; }
    void OnStart() override { WhenStarted(); }
    void OnFinish() override { WhenFinished(); }

    TutorialStep& AddStep();

    TutorialSteps List;
    int FirstStep = 0;
    bool Completed = false;
    std::function<void()> WhenStarted = [] {}, WhenFinished = [] {};
};

}  // namespace Tessane
