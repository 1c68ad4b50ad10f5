#pragma once
#include "client/tutorial/TutorialManager.h"
#include "tests/support/client/ShellTest.h"

#include <set>

namespace Velmora {

// A new player in the real tutorial, who only ever taps what is front-most.
class TutorialPlayer : public ShellTest {
protected:
    explicit TutorialPlayer(std::string product = "velmora");

    void Begin(std::optional<int> savedStep = {});  // from a run's first frame into the tutorial; only in the first run
    void Resume();                                  // another run, into the tutorial

    // The test fails when a step does not go on within two minutes. The step that is asked for has only just begun.
    void PlayUntil(const std::function<bool()>& isDone);
    void PlayUntilStep(int index);
    void PlayToTheEnd();

    TutorialManager& Tutorials() { return *GameServices::TutorialManager(); }
    int Index() { return Tutorials().CurrentStepIndex; }
    bool IsRunning();
    bool IsFrontMost(const Engine::Ref<SceneObject>& object);
    Engine::Ref<SceneObject> Wanted();  // what the step asks for, once it can be tapped
    [[nodiscard]] bool StepUntilWanted();

    // These two, and all playing, take long frames while no answer is on its way: the tutorial lasts minutes.
    [[nodiscard]] bool WaitFor(const std::function<bool()>& condition, double seconds);
    void Wait(double seconds);
    void Step() override;

    bool _hammers = false;                 // on the roll button, in every frame
    std::optional<std::string> _pictures;  // the end of their names, as "-de"

private:
    double Now() const { return _clock->GetSecondsFromStartup(); }
    std::string OnTopOf(Vector2 point);
    bool IsVeiled(const std::string& words);
    void Act(double secondsInStep);
    void Look();
    void Hammer();

    std::set<std::string> _pictured;
    int _chapter = 0, _hammerings = 0;
    bool _takesLongFrames = false;
};

}  // namespace Velmora
