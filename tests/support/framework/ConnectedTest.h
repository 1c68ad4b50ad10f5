#pragma once
#include "framework/net/connection/GameNetworkClient.h"
#include "localserver/LocalServer.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {

// A test with a local server in its process. The connection settings lead to it, and it reads the test's clock.
//
// Frames take real time while the client connects or waits for an answer, so that no time-out comes too early on a slow
// machine. All other frames take none, even while a request waits that the silent server has swallowed.
class ConnectedTest : public FrameworkTest {
protected:
    explicit ConnectedTest(TessaneInitializer& (*addInitializer)(SceneObject&) = &AddInitializer<TestInitializer>,
                           Server::WorldSettings world = Server::LoadWorldSettings());

    virtual GameNetworkClient& Client() = 0;  // whoever owns it

    // Gives the server a control. After one that an open connection gets to hear, it steps until the client has read
    // it; the events that follow come with the next Step. For a push that the root takes nothing of, use `_server`.
    void Control(std::string_view command);

    // Steps until the connection is open and no request is left, and then delivers the events.
    void Settle();

    // As StepUntil, with frames that take real time: for what the client cannot know to be on its way.
    [[nodiscard]] bool WaitUntil(const std::function<bool()>& condition, double seconds = 10);

    bool IsAnythingUnderWay() override;

    RecordingLogger _serverLog;
    Server::LocalServer _server;

private:
    bool _isSilent = false, _isWaiting = false;
    std::string _mutedTask;
    int _swallowedRequestId = 0;
};

}  // namespace Tessane
