/*
 * Reads the current log and cuts it down to what a report can carry: its last characters and, if
 * switched on, the whole of it zipped. Each call reads the log anew; without a log the results are
 * empty.
 */
#include "framework/errors/LogsReader.h"

#include "engine/text/Utf8.h"
#include "framework/core/DevTools.h"
#include "framework/core/log/LogIo.h"
#include "framework/core/utils/Base64.h"
#include "framework/errors/ErrorLoggerSettings.h"

namespace Tessane {

std::string ZipLog(std::string log) { return Packer::CreateZip("log.txt", std::move(log), CompressionLevel::Optimal); }

LogsReader::LogsReader(const LogIo& logReader, const ErrorLoggerSettings& settings)
    : _logReader(logReader),
      _storesWholeLog(settings.StoreWholeZippedLog && DevTools::Enabled),
      _tailCharacters(std::max(settings.ErrorLogMaxSizeBytes, 0)) {}

LogsReader::Logs LogsReader::GetLogs() const {
    std::optional<std::string> log = _logReader.ReadCurrent();
    if (!log) return {};
    // The tail is copied first, because the next step moves the log away into the zip.
    Logs logs{TailOf(*log), std::nullopt};
    if (_storesWholeLog) logs.FullCompressed = Base64::Encode(ZipLog(std::move(*log)));
    return logs;
}

std::optional<std::string> LogsReader::GetLastLogs() const {
    const std::optional<std::string> log = _logReader.ReadCurrent();
    return log ? std::optional(TailOf(*log)) : std::nullopt;
}

std::string LogsReader::TailOf(std::string_view log) const {
    // The limit counts characters, not bytes: with a limit of 100, a log of 250 characters loses
    // its first 150.
    return std::string(log.substr(ByteOffsetOf(log, CharacterCount(log) - _tailCharacters)));
}

}  // namespace Tessane
