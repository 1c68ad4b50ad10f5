#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Tessane {

class BackgroundWorker;
class FileStorage;
class LogFileHandle;

// The log files, one for each run and named after its Unix time. For any thread.
class LogIo {
public:
    LogIo(FileStorage& fileStorage, std::int64_t unixSeconds, BackgroundWorker& backgroundWorker);
    LogIo(const LogIo&) = delete;
    ~LogIo() { Shutdown(); }

    void Write(std::string line);  // only queues it
    std::size_t GetLogsToSaveCount() const;
    // Ends the background writer and writes what is queued, on this thread. Later lines wait for the next call.
    void Shutdown();

    std::optional<std::string> Read(std::string_view path) const;
    std::optional<std::string> ReadCurrent() const;    // with every line that was queued so far
    std::vector<std::string> GetLogFilePaths() const;  // sorted by name, so the oldest first
    bool RemoveLogFile(std::string_view path);         // never the current one

    const std::string CurrentLogPath;

private:
    FileStorage& _fileStorage;
    const std::shared_ptr<LogFileHandle> _current;
};

class LogFilesCleaner {
public:
    explicit LogFilesCleaner(LogIo& logIo) : _logIo(logIo) {}

    // Leaves the newest `keepLogsAmount` files beside the current one. Answers how many it removed.
    int CleanUp(int keepLogsAmount);

private:
    LogIo& _logIo;
};

}  // namespace Tessane
