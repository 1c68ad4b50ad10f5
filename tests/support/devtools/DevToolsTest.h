#pragma once
#include "tests/support/client/ShellTest.h"

namespace Velmora {

// The real client with its diagnostics, as the program starts it. No frame has run yet when the test begins.
//
//     GoHome();
//     PressKey(Key::LeftOfOne);
//     EXPECT_THAT(Enter("game.ws.delay 5"), ElementsAre("current delay: 5 [ms]\n"));
//
// The client talks to `_host`, which has a folder to keep reports in, and not to the `_server` of the other fixtures.
class DevToolsTest : public ShellTest {
protected:
    explicit DevToolsTest(std::string product = "velmora");
    ~DevToolsTest() override;

    void StartAgain() override;
    void BecomeProductionBuild();  // and starts again

    // For the open console. Enter types and submits, waits for the server, and gives the lines behind the echo.
    std::vector<std::string> Enter(const std::string& line);
    std::vector<std::string> ConsoleLines();

    // The server's "report.json" of that one, "errors/0001" or "bugs/0001"; empty when it does not come.
    std::string AwaitReport(const std::string& name);
    std::filesystem::path ReportFolder(const std::string& name) const;

    TemporaryFolder _hostData;
    Server::LocalServer _host;
};

}  // namespace Velmora
