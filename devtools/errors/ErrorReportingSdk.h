#pragma once
#include "framework/core/Services.h"
#include "framework/core/utils/Packer.h"

#include <map>

namespace Velmora {

enum class SdkLevel { Debug, Info, Warning, Error, Fatal };
constexpr std::string_view NamesOf(SdkLevel) { return "Debug Info Warning Error Fatal"; }

struct SdkEvent {
    std::string Message{};
    SdkLevel Level = SdkLevel::Error;
    std::exception_ptr Exception{};
    bool IsAggregatedWebException = false;  // the exception gathers others, a failed request among them
    bool IsEngineLogLine = false;           // the SDK has picked it up by itself

    std::string UserId{}, Release{}, Environment{}, ServerName{};
    std::vector<std::string> Fingerprints{};
    std::map<std::string, std::string> Tags{}, Extras{};
};

// The local form of an outside error-reporting service: what it is given becomes Info lines. For any thread.
class ErrorReportingSdk {
public:
    struct Options {
        std::string Dsn, CacheFolder;
        bool AttachStacktrace, AutoSessionTracking, CaptureInEditor;
        CompressionLevel Compression;
        std::function<std::optional<SdkEvent>(SdkEvent)> BeforeSend;      // none: it is dropped
        std::map<std::string, std::function<std::string()>> Attachments;  // by file name; read for each event
    };

    explicit ErrorReportingSdk(Options options);
    void CaptureEvent(SdkEvent event) const;

private:
    const LoggerWrapper _logger = Services::Log("ERROR_SDK");
    const Options _options;
};

}  // namespace Velmora
