#pragma once
#include "engine/platform/Application.h"
#include "tests/support/engine/ConsoleRecorder.h"
#include "tests/support/engine/TemporaryFolder.h"

#include <gmock/gmock.h>

namespace Engine {

// Lets a test run routines, listen and wait for answers, as a component does.
class TestOwner : public Owner {
public:
    using Owner::Late;
    using Owner::Listen;
    using Owner::Run;
    using Owner::StopListening;
};

// No display, `data` as the data folder, and `tests/content/` before the game's own.
ApplicationOptions TestOptions(const TemporaryFolder& data);

// A test with an application of its own and an empty scene. It fails when a warning, an error or an exception is
// printed that it has not taken with Problems().
class EngineTest : public testing::Test {
protected:
    EngineTest();
    ~EngineTest() override;

    SceneObject& Root() { return Scene::Current().Root(); }
    SceneObject& Show(std::string_view json);  // a copy of this template, switched on

    virtual void Step() { _application->Step(); }
    void StepFrames(int frames);
    void StepSeconds(double seconds);

    // What a player does, through the real queue and hit test. Each takes one frame, unless it says otherwise.
    void Tap(Vector2 point);
    void Tap(const SceneObject& object);  // its middle: whatever lies in front there gets the tap
    void Press(Vector2 point);
    void MovePointer(Vector2 to, int frames = 1);
    void Release();
    void Drag(Vector2 from, Vector2 to, int frames = 10);  // and one each to press and to release, still moving
    void TurnWheel(Vector2 point, Vector2 notches);
    void PressKey(KeyEvent event);
    void PressKey(Key key) { PressKey(KeyEvent{key}); }
    void Type(std::string text);

    std::vector<std::string> Problems() { return _console.TakeProblems(); }

    ConsoleRecorder _console;
    TemporaryFolder _data;
    std::optional<Application> _application;  // emplace another one for other options, or for a second start
    TestOwner _owner;
};

}  // namespace Engine
