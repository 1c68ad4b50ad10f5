#pragma once
#include "framework/core/ServiceLocator.h"
#include "framework/core/TessaneInitializer.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/FullDiskFileSystem.h"
#include "tests/support/framework/TestClock.h"

namespace Tessane {

// The framework without a game. Its version is "0.0.0.1".
class TestInitializer : public TessaneInitializer {
    std::string GameVersion() const override { return "0.0.0.1"; }
};

// A test with the framework started as the game starts it. Problems() holds all that was logged from Warning up, at
// once and from any thread: each text with its tag, without time, priority and stack.
class FrameworkTest : public EngineTest {
protected:
    // A fixture of a higher layer gives its own: FrameworkTest(&AddInitializer<TessaneInitialization>).
    template <class T>
    static TessaneInitializer& AddInitializer(SceneObject& app) {
        return app.Add<T>();
    }
    explicit FrameworkTest(TessaneInitializer& (*addInitializer)(SceneObject&) = &AddInitializer<TestInitializer>);
    ~FrameworkTest() override;

    // For a fixture that has things to prepare first: it gives the constructor null, and calls this.
    void Start(TessaneInitializer& (*addInitializer)(SceneObject&));

    ServiceLocator& Core() { return *Services::Core(); }
    void Quit();     // tells of the quit; scene and services still stand
    void Restart();  // ends the application, and starts another one on the same data folder, a second later

    // One frame, which moves `_clock` too. While something is under way, it first waits until that is over or the next
    // thing is posted to the dispatcher, for a frame's time at most.
    void Step() override;
    // Steps until the condition holds. False when `seconds` of frames were not enough.
    [[nodiscard]] bool StepUntil(const std::function<bool()>& condition, double seconds = 10);
    // Steps until nothing has been under way for so many frames: one thing may bring the next.
    [[nodiscard]] bool StepUntilQuiet(int frames);
    // Whether a pool action is running. A fixture with more to wait for, such as a request, adds that.
    virtual bool IsAnythingUnderWay();

    // The lines since the locator was made, or since the last TakeLog: "[TAG] text", "[ERROR] [TAG] text".
    std::vector<std::string> Log() const;
    std::vector<std::string> TakeLog();

    const std::shared_ptr<TestClock> _clock = std::make_shared<TestClock>();
    const std::shared_ptr<FullDiskFileSystem> _disk = std::make_shared<FullDiskFileSystem>();
    std::optional<int> _serverPort;  // the application's ServerPort, from the next start on

private:
    struct LogRecorder;

    TessaneInitializer& (*_addInitializer)(SceneObject&) = nullptr;
    const std::shared_ptr<LogRecorder> _log;
};

}  // namespace Tessane
