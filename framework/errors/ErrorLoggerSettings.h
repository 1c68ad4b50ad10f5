#pragma once
#include "engine/content/Field.h"
#include "framework/core/utils/Packer.h"

namespace Tessane {

// Takes something out of every message, so that errors which differ only there count as one.
struct ClearRegex {
    std::string Pattern = Field("Pattern");
    std::string Replacement = Field("Replacement");
    int ExecuteMultipleTimes = Field("ExecuteMultipleTimes", 1);  // at most, while the text still changes
    std::string Info = Field("Info");                             // for whoever reads the file
};

constexpr std::string_view NamesOf(CompressionLevel) { return "Optimal Fastest NoCompression"; }

struct SentrySettings {
    std::string Dsn = Field("Dsn");
    bool CaptureInEditor = Field("CaptureInEditor", false);
    bool AttachStacktrace = Field("AttachStacktrace", true);
    Tessane::CompressionLevel CompressionLevel = Field("CompressionLevel", Tessane::CompressionLevel::Optimal);
    bool LogAggregatedWebExceptions = Field("LogAggregatedWebExceptions", false);
};

// content/Tessane/ErrorLoggerSettings.json. The lists hold pieces of messages.
struct ErrorLoggerSettings {
    int ErrorLogMaxSizeBytes = Field("ErrorLogMaxSizeBytes", 16384);  // of the log's tail in a report, in characters
    bool LogSameErrorsInSingleSession = Field("LogSameErrorsInSingleSession", true);
    std::vector<std::string> IgnoredErrors = Field("IgnoredErrors");
    std::vector<std::string> MessagesWithAssetBundles = Field("MessagesWithAssetBundles");
    std::vector<ClearRegex> ClearRegexes = Field("ClearRegexes");
    std::vector<std::string> ErrorsToHideCallStack = Field("ErrorsToHideCallStack");
    int SendErrorIntervalSeconds = Field("SendErrorIntervalSeconds", 2);
    bool UseAnrDetector = Field("UseAnrDetector", true);
    int AnrDetectedTimeMS = Field("AnrDetectedTimeMS", 5000);
    bool StoreWholeZippedLog = Field("StoreWholeZippedLog", true);
    bool UseSentry = Field("UseSentry", false);
    SentrySettings Sentry = Field("Sentry");
};

}  // namespace Tessane
