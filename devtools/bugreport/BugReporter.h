#pragma once
#include "engine/canvas/Sprite.h"
#include "framework/core/Services.h"

namespace Velmora {

// Gathers what goes with a tester's report, and sends it.
class BugReporter final : public Owner {
public:
    struct Report {
        std::string Logs, Reporter, Title, Description;
    };

    std::string CollectLogs() const;  // the two newest files
    void RemoveScreenshot();
    void TakeScreenshot(Callback<Sprite> onTaken);  // of the last frame, for the next report; none when it fails
    void SendBugReport(const std::string& url, Report report, Callback<bool> onFinish);

private:
    const LoggerWrapper _logger = Services::Log("BUG_REPORTER");
};

}  // namespace Velmora
