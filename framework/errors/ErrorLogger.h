#pragma once
#include "framework/errors/ErrorInfo.h"
#include "framework/errors/IAnrSaver.h"
#include "framework/errors/IErrorLogger.h"
#include "framework/errors/LogsReader.h"
#include "framework/errors/VerificationUtils.h"

#include <deque>

namespace Tessane {

class ServiceLocator;

// Writes one file for each distinct error of a run, in the background and one after another: at a bad start dozens come
// at once, and each packs the whole log. The ErrorSender takes them from there. Keep it in a shared_ptr.
class ErrorLogger final : public IErrorLogger, public IAnrSaver, public std::enable_shared_from_this<ErrorLogger> {
public:
    // Reports of freezes in which an earlier run has died join the others.
    ErrorLogger(ServiceLocator& core, const ErrorLoggerSettings& settings);

    bool IsErrorNeglected(std::string_view text) const override { return _verification.IsErrorNeglected(text); }
    void SaveIssue(const LogData& line) override;
    std::optional<std::string> SaveAnr(std::string_view folder) override;

private:
    struct Report {
        std::string Path;
        ErrorInfo Info;  // without the logs
    };
    using Reports = std::deque<Report>;

    std::optional<Report> Prepare(const LogData& line, std::string_view folder);
    void WriteAll();
    bool Write(Report report);

    ServiceLocator& _core;
    VerificationUtils _verification;
    const LogsReader _logsReader;

    LockedObject<Reports> _toWrite;  // the first is being written
};

}  // namespace Tessane
