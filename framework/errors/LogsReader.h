#pragma once
#include <optional>
#include <string>

namespace Tessane {

class LogIo;
struct ErrorLoggerSettings;

inline constexpr char ZippedLogName[] = "log_data.zip";  // wherever a log travels with a report
std::string ZipLog(std::string log);                     // as the entry "log.txt"

// This run's log as reports carry it. For any thread; it takes long.
class LogsReader {
public:
    struct Logs {
        std::optional<std::string> Last;
        std::optional<std::string> FullCompressed;  // as Base64; only with the developer tools on
    };

    LogsReader(const LogIo& logReader, const ErrorLoggerSettings& settings);

    Logs GetLogs() const;
    std::optional<std::string> GetLastLogs() const;

private:
    std::string TailOf(std::string_view log) const;

    const LogIo& _logReader;
    const bool _storesWholeLog;
    const int _tailCharacters;
};

}  // namespace Tessane
