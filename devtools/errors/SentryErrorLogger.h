#pragma once
#include "devtools/errors/ErrorReportingSdk.h"
#include "framework/errors/IErrorLogger.h"
#include "framework/errors/LogsReader.h"
#include "framework/errors/VerificationUtils.h"

namespace Velmora {

// Hands errors to the error-reporting SDK, in place of the own files and their upload.
class SentryErrorLogger final : public IErrorLogger {
public:
    SentryErrorLogger(ServiceLocator& core, const ErrorLoggerSettings& settings);

    bool IsErrorNeglected(std::string_view text) const override { return _verification.IsErrorNeglected(text); }
    void SaveIssue(const LogData& line) override;
    void SetServerName(std::string name);

    std::optional<SdkEvent> Convert(SdkEvent event);  // none: it is dropped

private:
    ErrorReportingSdk::Options OptionsOf(const ErrorLoggerSettings& settings);
    std::optional<SdkEvent> Filter(SdkEvent event);

    ServiceLocator& _core;
    VerificationUtils _verification;
    const LogsReader _logsReader;
    const bool _logsAggregatedWebExceptions;
    LockedObject<std::string> _serverName;
    const ErrorReportingSdk _sdk;
};

}  // namespace Velmora
