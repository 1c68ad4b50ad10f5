#include "tests/support/framework/ConnectedTest.h"

namespace Tessane {

// The league's table, a season's days and all that is renewed at midnight go by the time of day.
static auto FromAFixedEvening(std::shared_ptr<TestClock> clock) {
    clock->SetUnixTime(1798308000);  // 18:00 UTC
    return [clock] { return clock->GetUnixTimeSeconds(); };
}

ConnectedTest::ConnectedTest(TessaneInitializer& (*addInitializer)(SceneObject&), Server::WorldSettings world)
    : FrameworkTest(nullptr),
      _server({.Clock = FromAFixedEvening(_clock),
               // Pushes at the machine's own seconds would fall into another frame each time.
               .AdvancesByItself = false,
               .Log = [this](std::string_view line) { _serverLog.Info(line); },
               .World = std::move(world)}) {
    _serverPort = _server.Port();
    if (addInitializer) Start(addInitializer);
}

void ConnectedTest::Control(std::string_view command) {
    const std::string_view word = command.substr(0, command.find(' '));
    if (word == "silence") _isSilent = command == "silence on";
    if (word == "mute") _mutedTask = command.substr(word.size() + 1);
    _server.Control(command);
    if (!Client().IsConnected()) return;

    if (word == "drop") {
        // The next connection may open within the same frame.
        const std::size_t before = _server.UpgradeCount();
        EXPECT_TRUE(WaitUntil([&] { return !Client().IsConnected() || _server.UpgradeCount() > before; })) << command;
    } else if (word == "push" || word == "maintenance" || word == "version") {
        _server.AwaitReaders();
        Step();
    }
}

void ConnectedTest::Settle() {
    const auto isIdle = [this] { return Client().IsConnected() && Client().WaitingForRequestsCount() == 0; };
    std::size_t requests = 0;
    do {
        ASSERT_TRUE(StepUntil(isIdle));
        requests = _server.Requests().size();
        Step();  // a listener may send the next request, and a quick answer may come in the same frame
    } while (!isIdle() || _server.Requests().size() != requests);
}

bool ConnectedTest::WaitUntil(const std::function<bool()>& condition, double seconds) {
    _isWaiting = true;
    const bool holds = StepUntil(condition, seconds);
    _isWaiting = false;
    return holds;
}

bool ConnectedTest::IsAnythingUnderWay() {
    const int id = Client().RequestIdInFlight();
    if (id != 0 && id != _swallowedRequestId && (_isSilent || !_mutedTask.empty())) {
        const auto requests = _server.Requests();
        if (!requests.empty() && requests.back().Id == id && (_isSilent || requests.back().Task == _mutedTask)) {
            _swallowedRequestId = id;
            _mutedTask.clear();
        }
    }
    const bool isAnswerComing = id != 0 && id != _swallowedRequestId;
    return _isWaiting || isAnswerComing || Client().IsConnecting() || FrameworkTest::IsAnythingUnderWay();
}

}  // namespace Tessane
