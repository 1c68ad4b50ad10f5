/*
 * Formats lines and sends them to the log file, to LogAdded and to the engine's console. Report
 * serves Info, Warning, Error and Exception: it logs the context, details and stack as Info lines,
 * then the message itself. Console lines can come back through PrintMessage, so what the logger
 * prints there carries a guard, and guarded lines are turned away on entry; otherwise a line could
 * go round without end. Before Initialize, lines skip the file but still reach the other two.
 */
#include "framework/core/log/Logger.h"

#include "engine/base/Console.h"
#include "engine/base/Names.h"
#include "framework/core/log/EngineConsoleLogViewer.h"
#include "framework/core/log/LogIo.h"
#include "framework/core/time/TimeUtils.h"

#include <fmt/chrono.h>

namespace Tessane {

namespace {

constexpr std::string_view Guard = Logger::LOOP_GUARD_PREFIX;

// Whatever is neither Warning nor Error gets the last label, so callers ask only for priorities
// above Info.
std::string_view LabelOf(Priority priority) {
    return priority == Priority::Warning ? "WARNING" : priority == Priority::Error ? "ERROR" : "EXCEPTION";
}

// Whether this is what the logger itself has put on the console. An exception's text there begins with its type.
bool IsEcho(Priority priority, std::string_view text) {
    // For an exception the guard may stand further on in the text; the type name is required as
    // well, so that another exception which merely quotes the guard there is still logged.
    return text.starts_with(Guard) || (priority == Priority::Exception && text.find(Guard) != text.npos &&
                                       text.find("LoggedException") != text.npos);
}

// Null, or an exception not derived from std::exception, gives an empty text.
std::string MessageOf(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
    }
    return {};
}

}  // namespace

LoggedException::LoggedException() : runtime_error(fmt::format("{} look at inner exception", Guard)) {}

std::exception_ptr LoggedException::Wrap(const std::exception_ptr& inner) {
    try {
        // Thrown again so that it is the exception being handled when LoggedException is made,
        // which is how it gets nested.
        if (inner) std::rethrow_exception(inner);
    } catch (...) {
        return std::make_exception_ptr(LoggedException());  // nests the exception that is being handled
    }
    return std::make_exception_ptr(LoggedException());
}

Logger::Logger(const IUnixTimeProvider& unixTime, const ITimestampGenerator& timestamps,
               const IFrameCountProvider& frames, FileStorage& fileStorage, const EngineConsoleLogViewer& viewer)
    : _unixTime(unixTime), _timestamps(timestamps), _frames(frames), _fileStorage(fileStorage), _viewer(viewer) {}

Logger::~Logger() = default;

LogIo& Logger::Initialize(BackgroundWorker& backgroundWorker) {
    const std::int64_t now = _unixTime.GetUnixTimeSeconds();
    _logIo = std::make_unique<LogIo>(_fileStorage, now, backgroundWorker);
    const std::time_t localTime = TimeUtils::TimestampToDateTime(now).time_since_epoch().count();
    // gmtime applies no time zone of its own, so the heading shows the time just as TimeUtils
    // gives it.
    const LogData first = Format(Priority::Info, fmt::format("LOG {:%F %T}", fmt::gmtime(localTime)));
    _logIo->Write(first.Message);
    // Write tests this flag before it uses _logIo, so it is set once the pointer is in place and
    // the heading is queued. That keeps the heading first in the file.
    _hasFile = true;
    LogAdded(first);
    Echo(first);
    return *_logIo;
}

void Logger::Info(std::string_view text, const Owner* context) const {
    if (!IsEcho(Priority::Info, text)) Report(Priority::Info, text, {}, context);
}

void Logger::Warning(std::string_view text, const AdditionalInfo& info, const Owner* context) const {
    if (!IsEcho(Priority::Warning, text)) Report(Priority::Warning, text, info, context);
}

void Logger::Error(std::string_view text, const AdditionalInfo& info, const Owner* context) const {
    if (!IsEcho(Priority::Error, text)) Report(Priority::Error, text, info, context);
}

// The log gets the description as text; the console gets the error wrapped, so that it is
// recognized if it comes back.
void Logger::Exception(const std::exception_ptr& error, const AdditionalInfo& info, const Owner* context) const {
    // The message of a LoggedException begins with the guard.
    if (!IsEcho(Priority::Exception, MessageOf(error)))
        Report(Priority::Exception, DescribeException(error), info, context, LoggedException::Wrap(error));
}

void Logger::PrintMessage(Priority priority, std::string_view message) const {
    // No Echo here: the line is on the console already.
    if (!IsEcho(priority, message)) Write(Format(priority, message));
}

void Logger::Report(Priority priority, std::string_view text, const AdditionalInfo& info, const Owner* context,
                    const std::exception_ptr& error) const {
    const std::string place = _viewer.GetContextString(context);
    // This call passes no context and has priority Info, so the Report inside it goes no deeper.
    if (!place.empty()) Info("Context: " + place);
    // Info lines must stay out of this block: each one logs further Info lines and would never
    // finish.
    if (priority > Priority::Info) {
        for (const std::string& entry : info) Info(fmt::format("{} INFO: {}", LabelOf(priority), entry));
        std::string stack = "Stacktrace:\n" + CurrentStackTrace();
        stack.pop_back();  // the line brings its own end
        Info(stack);
    }
    // Formatted once, so the file and the console show the same time and frame.
    const LogData line = Format(priority, text);
    Write(line);
    Echo(line, place, error);
}

LogData Logger::Format(Priority priority, std::string_view message) const {
    const std::string label = priority > Priority::Info ? fmt::format("[{}] ", LabelOf(priority)) : "";
    // With 12 seconds, Unix time 1700000000 and frame 345, the warning "Low memory" becomes "[12]
    // [1700000000] [345] [WARNING] Low memory" and a line end.
    return {priority, fmt::format("[{}] [{}] [{}] {}{}\n", _timestamps.GetSecondsFromStartup(),
                                  _unixTime.GetUnixTimeSeconds(), _frames.GetFrameCount(), label, message)};
}

void Logger::Write(const LogData& line) const {
    if (_hasFile) _logIo->Write(line.Message);
    LogAdded(line);
}

void Logger::Echo(const LogData& line, const std::string& place, const std::exception_ptr& error) const {
    // The guard is added to the console's copy alone; the file and LogAdded get the line without
    // it.
    _viewer.Print(IsVerboseMode, line.Priority, error, std::string(Guard) + line.Message, place);
}

}  // namespace Tessane
