#pragma once
#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/errors/ErrorInfo.h"

namespace Tessane {

class FileStorage;
class ThreadRun;

// Delivers a report, and tells whether it has arrived.
using ErrorLoggerSendDelegate = std::function<void(ErrorInfo info, Callback<bool> onFinish)>;

// After each pause it takes the oldest report, and deletes it once it is delivered. One that fails is tried again
// without end, and holds up the others. Failures are Info lines, or they would be reports too. Main thread only.
class ErrorSender final : public Owner {
public:
    ErrorSender(FileStorage& fileStorage, int pauseSeconds, ErrorLoggerSendDelegate send);
    ~ErrorSender() override;

    void RestClientSend(const std::string& url, const ErrorInfo& info, Callback<bool> onFinish);

    bool SendErrors = !DeviceInfo::RunsInEditor;  // off: a report is logged and deleted

private:
    struct Stored {
        std::string Path;
        ErrorInfo Info;
    };

    static std::optional<Stored> ReadOldest(FileStorage& fileStorage, const ILogger& logger);
    Routine SendForever(int pauseSeconds);
    void Send(Stored report);
    void Finish(const std::string& path);

    const LoggerWrapper _logger = Services::Log("ERROR_SENDER");
    FileStorage& _fileStorage;
    const ErrorLoggerSendDelegate _send;
    std::shared_ptr<ThreadRun> _reading;  // sleeps until the next turn
    bool _isBusy = false;
};

}  // namespace Tessane
