/*
 * Turns log lines into report files. The calling thread prepares a report, with the time and the
 * user of that moment, and queues it; a single background writer adds the logs and saves the
 * reports in order. Freeze reports skip the queue and are written by the thread that asks.
 * Failures are logged as Info, which is below the level that makes a report.
 */
#include "framework/errors/ErrorLogger.h"

#include "engine/base/Console.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/JsonText.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr int LongestWriteMs = 60'000;

// The complaint about a report that cannot be written names its file, so it would be a new error each time.
thread_local bool isThreadWriting = false;

}  // namespace

ErrorLogger::ErrorLogger(ServiceLocator& core, const ErrorLoggerSettings& settings)
    : _core(core), _verification(core.Logger, settings), _logsReader(core.LogReader, settings) {
    FileStorage& storage = core.FileStorage;
    try {
        // The file keeps its name: "tessane/anr/17_ab" becomes "tessane/error_logs/17_ab".
        for (const std::string& path : storage.GetAllFilesInDirectory(AnrReportsFolder).value_or(FileStorage::Paths()))
            storage.MoveFile(path, fmt::format("{}{}", ErrorReportsFolder, path.substr(path.rfind('/'))), true);
    } catch (const std::exception& error) {
        core.Logger.Info(fmt::format("cannot move the freeze reports: {}", error.what()));
    }
}

void ErrorLogger::SaveIssue(const LogData& line) {
    if (isThreadWriting) return;
    std::optional<Report> report = Prepare(line, ErrorReportsFolder);
    if (!report) return;
    const std::string name = "store error info: " + report->Info.Message;
    // Adding and counting happen under one lock, so only the caller that finds the queue empty
    // starts a writer.
    const bool isFirst = _toWrite.Get([&](Reports& reports) {
        reports.push_back(std::move(*report));
        return reports.size() == 1;
    });
    if (!isFirst) return;  // whoever writes the first goes on with this one
    // The writer shares ownership, so the logger outlives its queue.
    auto write = [self = shared_from_this()](Dispatcher&, ThreadRun&) { self->WriteAll(); };
    if (_core.BackgroundWorker.TryExecuteOnBackgroundThread(std::move(write), name, LongestWriteMs)) return;
    WriteAll();  // the application quits, and what went wrong just before is worth the wait
}

void ErrorLogger::WriteAll() {
    bool isMoreToWrite = true;
    while (isMoreToWrite) {
        // A copy: the report stays in the queue while it is written, so that SaveIssue sees a
        // writer at work.
        Write(_toWrite.Get([](Reports& reports) { return reports.front(); }));
        // Removing and looking are one step. In between, another thread could add to the empty
        // queue and start a second writer beside this one.
        isMoreToWrite = _toWrite.Get([](Reports& reports) {
            reports.pop_front();
            return !reports.empty();
        });
    }
}

// Written at once, because the caller needs the path of a file that exists. It passes the same
// checks as other errors and can be turned down by them.
std::optional<std::string> ErrorLogger::SaveAnr(std::string_view folder) {
    std::optional<Report> report = Prepare({Priority::Exception, "ANR"}, folder);
    if (!report) return std::nullopt;
    report->Info.IsAnr = true;
    return Write(*report) ? std::optional(report->Path) : std::nullopt;
}

std::optional<ErrorLogger::Report> ErrorLogger::Prepare(const LogData& line, std::string_view folder) {
    if (line.Priority < Priority::Warning) return std::nullopt;
    std::optional<VerifiedError> error = _verification.Verify(line.Message);
    // The crc is marked last, so a line that is too unimportant or neglected does not get that
    // far.
    if (!error || !_verification.MarkStored(error->Crc)) return std::nullopt;

    User user = CurrentUser();
    ErrorInfo info;
    info.Platform = _core.DeviceInfo.PlatformName;
    info.Timestamp = std::to_string(_core.UnixTimeProvider.GetUnixTimeSeconds());
    info.Message = std::move(error->Message);
    info.Priority = static_cast<int>(line.Priority);
    info.Crc = error->Crc;
    info.UserId = std::move(user.Id);
    info.DeviceType = _core.DeviceInfo.Model;
    info.DeviceId = _core.DeviceInfo.DeviceId;
    info.GameVersion = _core.GameVersion;
    info.UserData = std::move(user.Data);
    // The crc keeps different errors of one second apart. Braces are evaluated from left to right,
    // so the path is made before info is moved away.
    return Report{fmt::format("{}/{}_{}", folder, info.Timestamp, info.Crc), std::move(info)};
}

bool ErrorLogger::Write(Report report) {
    const Temporarily writing(isThreadWriting, true);
    try {
        // Read here and not in Prepare, so that for queued reports the thread that logs need not
        // wait for the packing.
        LogsReader::Logs logs = _logsReader.GetLogs();
        report.Info.Logs = std::move(logs.Last);
        report.Info.FullLogsCompressed = std::move(logs.FullCompressed);
        return _core.FileStorage.SaveFile(report.Path, Json::ToText(report.Info));
    } catch (...) {
        // Nothing may escape: WriteAll would leave the report at the front of the queue, and later
        // ones would wait for a writer that is gone.
        _core.Logger.Info("cannot store error info: " + DescribeException(std::current_exception()));
        return false;
    }
}

}  // namespace Tessane
