#include "devtools/errors/ErrorReportingSdk.h"

#include "framework/errors/ErrorLoggerSettings.h"

#include <fmt/format.h>

namespace Velmora {

// The data-source name holds a key, so it stays out of the log.
ErrorReportingSdk::ErrorReportingSdk(Options options) : _options(std::move(options)) {
    _logger.Info(
        fmt::format("started {} data source, cache: {}, stack traces: {}, sessions: {}, in editor: {}, compression: {}",
                    _options.Dsn.empty() ? "without a" : "with a", _options.CacheFolder, _options.AttachStacktrace,
                    _options.AutoSessionTracking, _options.CaptureInEditor, NameOf(_options.Compression)));
}

// Extras and attachments are copies of the log: only their sizes go back into it.
void ErrorReportingSdk::CaptureEvent(SdkEvent event) const {
    const std::optional<SdkEvent> sent = _options.BeforeSend(std::move(event));
    if (!sent) return;
    std::string text = fmt::format("{}: {}\nuser: {}\nrelease: {}\nenvironment: {}\nserver: {}\nfingerprint: {}",
                                   NameOf(sent->Level), sent->Message, sent->UserId, sent->Release, sent->Environment,
                                   sent->ServerName, fmt::join(sent->Fingerprints, ";"));
    for (const auto& [name, value] : sent->Tags) text += fmt::format("\ntag {}: {}", name, value);
    for (const auto& [name, value] : sent->Extras) text += fmt::format("\nextra {}: {} bytes", name, value.size());
    for (const auto& [name, read] : _options.Attachments)
        text += fmt::format("\nfile {}: {} bytes", name, read().size());
    _logger.Info(text);
}

}  // namespace Velmora
