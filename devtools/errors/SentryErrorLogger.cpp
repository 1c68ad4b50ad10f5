#include "devtools/errors/SentryErrorLogger.h"

#include "engine/base/Console.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/TessaneConstants.h"
#include "framework/core/files/FileStorage.h"
#include "framework/errors/ErrorLoggerSettings.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const std::string ConvertedTag = "tessane_converted";

SdkLevel LevelOf(Priority priority) {
    switch (priority) {
        case Priority::Info: return SdkLevel::Info;
        case Priority::Warning: return SdkLevel::Warning;
        case Priority::Error: return SdkLevel::Error;
        case Priority::Exception: return SdkLevel::Fatal;
        default: return SdkLevel::Debug;
    }
}

bool IsLoggedException(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const LoggedException&) {
        return true;
    } catch (...) {
    }
    return false;
}

}  // namespace

SentryErrorLogger::SentryErrorLogger(ServiceLocator& core, const ErrorLoggerSettings& settings)
    : _core(core),
      _verification(core.Logger, settings),
      _logsReader(core.LogReader, settings),
      _logsAggregatedWebExceptions(settings.Sentry.LogAggregatedWebExceptions),
      _sdk(OptionsOf(settings)) {}

ErrorReportingSdk::Options SentryErrorLogger::OptionsOf(const ErrorLoggerSettings& settings) {
    ErrorReportingSdk::Options options{
        .Dsn = settings.Sentry.Dsn,
        .CacheFolder = _core.FileStorage.GetAbsolutePath({TessaneConstants::NAME}).value_or(""),
        .AttachStacktrace = settings.Sentry.AttachStacktrace,
        .AutoSessionTracking = true,
        .CaptureInEditor = settings.Sentry.CaptureInEditor,
        .Compression = settings.Sentry.CompressionLevel,
        .BeforeSend = [this](SdkEvent event) { return Filter(std::move(event)); },
        .Attachments = {}};
    if (!DevTools::Enabled)
        options.Attachments[ZippedLogName] = [this] { return ZipLog(_core.LogReader.ReadCurrent().value_or("")); };
    return options;
}

void SentryErrorLogger::SetServerName(std::string name) {
    _serverName.Invoke([&](std::string& serverName) { serverName = std::move(name); });
}

void SentryErrorLogger::SaveIssue(const LogData& line) {
    if (auto event = Convert({.Message = line.Message, .Level = LevelOf(line.Priority)}))
        _sdk.CaptureEvent(std::move(*event));
}

std::optional<SdkEvent> SentryErrorLogger::Convert(SdkEvent event) {
    if (event.Tags.contains(ConvertedTag)) return event;
    if (event.Level < SdkLevel::Warning || event.IsEngineLogLine || IsLoggedException(event.Exception) ||
        (event.IsAggregatedWebException && !_logsAggregatedWebExceptions))
        return std::nullopt;
    if (event.Message.empty() && event.Exception) event.Message = DescribeException(event.Exception);
    const std::optional<VerifiedError> error = _verification.Verify(event.Message);
    if (!error) return std::nullopt;

    const User user = CurrentUser();
    event.Message = error->Message;
    event.UserId = user.Id;
    event.Release = _core.GameVersion;
    event.Fingerprints = {error->Crc};
    event.Extras["logs"] = _logsReader.GetLastLogs().value_or("");
    event.Environment = DeviceInfo::IsProdBuild ? "prod" : "dev";
    event.ServerName = _serverName.Get([](const std::string& name) { return name; });
    for (const auto& [key, value] : user.Data) event.Tags[key] = value;
    event.Tags[ConvertedTag] = "true";
    return event;
}

std::optional<SdkEvent> SentryErrorLogger::Filter(SdkEvent event) {
    std::optional<SdkEvent> kept = Convert(std::move(event));
    if (!kept) return std::nullopt;
    kept->Tags.erase(ConvertedTag);
    _core.Logger.Info(fmt::format("will sen ({}): {}", fmt::join(kept->Fingerprints, ";"), kept->Message));
    return kept;
}

}  // namespace Velmora
