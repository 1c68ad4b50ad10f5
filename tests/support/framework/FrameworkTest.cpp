#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {

namespace {

std::string WithoutFields(std::string line, int count) {
    for (int field = 0; field < count; ++field) line.erase(0, line.find("] ") + 2);
    return line;
}

}  // namespace

struct FrameworkTest::LogRecorder {
    explicit LogRecorder(ConsoleRecorder& problems) : Problems(problems) {}

    void Add(const LogData& data) {
        std::string line = WithoutFields(data.Message, 3);
        line.pop_back();
        if (line == "[THREAD_POOL_MONITOR] starting...") return;  // from its own thread, at any moment of a test
        if (data.Priority >= Priority::Warning) Problems.Add(WithoutFields(line.substr(0, line.find("\n  at ")), 1));
        const std::lock_guard lock(Mutex);
        Lines.push_back(std::move(line));
    }

    ConsoleRecorder& Problems;
    std::mutex Mutex;
    std::vector<std::string> Lines;
};

FrameworkTest::FrameworkTest(TessaneInitializer& (*addInitializer)(SceneObject&))
    : _log(std::make_shared<LogRecorder>(_console)) {
    _console.IgnoreWhile(&Services::Initialized);  // then each line of the console is in the log too
    if (addInitializer) Start(addInitializer);
}

FrameworkTest::~FrameworkTest() {
    _application.reset();
    if (!Services::Initialized()) return;
    ADD_FAILURE() << "a background action has outlived the test";
    Services::SetServiceLocator(nullptr);
}

void FrameworkTest::Start(TessaneInitializer& (*addInitializer)(SceneObject&)) {
    _addInitializer = addInitializer;
    _application->ServerPort = _serverPort;
    SceneObject& app = Root().AddChild("App");
    app.SetActive(false);
    _addInitializer(app).ForTests = {_clock, _clock, _disk, [this](ServiceLocator& locator) {
                                         locator.Logger.LogAdded.Subscribe(_log, &LogRecorder::Add);
                                     }};
    app.SetActive(true);
}

void FrameworkTest::Quit() {
    _application->Quit();
    _application->Step();
}

void FrameworkTest::Restart() {
    _application.emplace(TestOptions(_data));
    _clock->Advance(1);
    Start(_addInitializer);
}

void FrameworkTest::Step() {
    using namespace std::chrono;
    const auto deadline = steady_clock::now() + duration<double>(SecondsPerFrame);
    const Dispatcher& dispatcher = Core().Dispatcher;
    const std::size_t queued = dispatcher.QueuedActionsCount();
    while (IsAnythingUnderWay() && dispatcher.QueuedActionsCount() == queued && steady_clock::now() < deadline)
        std::this_thread::sleep_for(100us);

    _clock->Advance(SecondsPerFrame);
    EngineTest::Step();
}

bool FrameworkTest::StepUntil(const std::function<bool()>& condition, double seconds) {
    for (long frames = std::lround(seconds / SecondsPerFrame); !condition(); --frames) {
        if (frames <= 0) return false;
        Step();
    }
    return true;
}

bool FrameworkTest::StepUntilQuiet(int frames) {
    return StepUntil([this, frames, quiet = 0]() mutable {
        quiet = IsAnythingUnderWay() ? 0 : quiet + 1;
        return quiet >= frames;
    });
}

bool FrameworkTest::IsAnythingUnderWay() {
    return std::ranges::any_of(Core().ThreadPool.GetThreadsInfo().ThreadsInUse, [](const ThreadPoolThreadInfo& thread) {
        return thread.Status == ThreadStatus::Running || thread.IsWaitingForNetwork;
    });
}

std::vector<std::string> FrameworkTest::Log() const {
    const std::lock_guard lock(_log->Mutex);
    return _log->Lines;
}

std::vector<std::string> FrameworkTest::TakeLog() {
    const std::lock_guard lock(_log->Mutex);
    return std::exchange(_log->Lines, {});
}

}  // namespace Tessane
