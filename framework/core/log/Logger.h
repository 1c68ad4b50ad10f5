#pragma once
#include "engine/base/SharedEvent.h"
#include "framework/core/log/ILogger.h"
#include "framework/core/time/IClocks.h"

#include <atomic>
#include <stdexcept>

namespace Tessane {

class BackgroundWorker;
class EngineConsoleLogViewer;
class FileStorage;
class LogIo;

struct LogData {
    Tessane::Priority Priority = Tessane::Priority::Info;
    std::string Message;  // the whole line, as it stands in the file
};

// Wraps an exception that the logger has written, on its way to the console, so that it is not written again.
class LoggedException : public std::runtime_error, public std::nested_exception {
public:
    static std::exception_ptr Wrap(const std::exception_ptr& inner);

private:
    LoggedException();
};

// Turns each message into a line "[seconds] [Unix time] [frame] text", queues it for this run's log file, announces it
// and echoes it to the console. All that it is given must outlive it, except the background worker.
class Logger final : public ILogger {
public:
    // Begins what is echoed to the console. All console lines come back here, and those that begin so are dropped.
    static constexpr std::string_view LOOP_GUARD_PREFIX = "\U0001FB00\U0001FB00";

    Logger(const IUnixTimeProvider& unixTime, const ITimestampGenerator& timestamps, const IFrameCountProvider& frames,
           FileStorage& fileStorage, const EngineConsoleLogViewer& viewer);
    ~Logger() override;  // writes the lines that still wait

    // Begins the log file with the "LOG " line; earlier lines are in no file. The answer lives as long as the logger.
    LogIo& Initialize(BackgroundWorker& backgroundWorker);

    void Info(std::string_view text, const Owner* context = nullptr) const override;
    void Warning(std::string_view text, const AdditionalInfo& info = {}, const Owner* context = nullptr) const override;
    void Error(std::string_view text, const AdditionalInfo& info = {}, const Owner* context = nullptr) const override;
    void Exception(const std::exception_ptr& error, const AdditionalInfo& info = {},
                   const Owner* context = nullptr) const override;
    void PrintMessage(Priority priority, std::string_view message) const;  // this line alone, and without an echo

    std::atomic<bool> IsVerboseMode = true;        // off: only warnings and worse are echoed
    mutable SharedEvent<const LogData&> LogAdded;  // every line, on the thread that logged it

private:
    void Report(Priority priority, std::string_view text, const AdditionalInfo& info, const Owner* context,
                const std::exception_ptr& error = nullptr) const;
    LogData Format(Priority priority, std::string_view message) const;
    void Write(const LogData& line) const;
    void Echo(const LogData& line, const std::string& place = {}, const std::exception_ptr& error = nullptr) const;

    const IUnixTimeProvider& _unixTime;
    const ITimestampGenerator& _timestamps;
    const IFrameCountProvider& _frames;
    FileStorage& _fileStorage;
    const EngineConsoleLogViewer& _viewer;
    std::unique_ptr<LogIo> _logIo;
    std::atomic<bool> _hasFile = false;  // other threads log while _logIo is being made
};

}  // namespace Tessane
