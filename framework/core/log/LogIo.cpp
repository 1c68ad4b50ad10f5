#include "framework/core/log/LogIo.h"

#include "engine/base/Console.h"
#include "framework/core/TessaneConstants.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/BackgroundWorker.h"
#include "framework/core/threading/ConcurrentQueue.h"
#include "framework/core/utils/StringValidator.h"

#include <atomic>
#include <fmt/format.h>

namespace Tessane {

// The log file of this run with the lines that wait for it. The background writer shares it and may outlive the LogIo;
// it touches the storage only while lines wait, and Shutdown leaves none.
class LogFileHandle : public std::enable_shared_from_this<LogFileHandle> {
public:
    LogFileHandle(std::string path, FileStorage& fileStorage) : _path(std::move(path)), _fileStorage(fileStorage) {}

    void StartWriter(BackgroundWorker& backgroundWorker) {
        _run = backgroundWorker.TryExecuteOnBackgroundThread(
            [self = shared_from_this()](Dispatcher&, ThreadRun& run) {
                while (run.Wait("waiting for new data")) self->WriteQueue();
                self->WriteQueue();
            },
            "LogFileHandle " + std::filesystem::path(_path).filename().string(), 0);
    }

    void AddLog(std::string line) {
        ++WriteQueueCount;
        _queue.Enqueue(std::move(line));
        if (_run) _run->Resume("new data");
    }

    std::optional<std::string> GetContent() {
        WriteQueue();
        const std::lock_guard lock(_mutex);
        return _stream ? _stream->ReadString() : std::nullopt;
    }

    void Shutdown() {
        if (_run) _run->Shutdown();
        WriteQueue();
        const std::lock_guard lock(_mutex);
        if (!_stream) DropQueue();
    }

    std::atomic<std::size_t> WriteQueueCount = 0;  // with the line that is being written

private:
    void WriteQueue() {
        std::unique_lock lock(_mutex);
        if (_queue.Count() == 0) return;
        try {
            if (!_stream) _stream = _fileStorage.OpenStream(_path, FileMode::OpenOrCreate, FileAccess::ReadWrite);
        } catch (const std::system_error&) {
            if (FileStorage::IsDiskFullException(std::current_exception())) return DropQueue();
            // The lines wait for the next attempt. A complaint is a line itself, so there is only one.
            if (std::exchange(_hasComplained, true)) return;
            lock.unlock();
            return Console::Exception(std::current_exception());
        }
        while (const auto line = _queue.TryDequeue()) {
            try {
                const bool isLast = _queue.Count() == 0;
                _stream->Write(StringValidator::GetUTF8OnlyString(*line), isLast);
            } catch (const std::system_error&) {  // lost quietly: a word about it would find no room either
            }
            --WriteQueueCount;
        }
    }

    void DropQueue() {
        while (_queue.TryDequeue()) --WriteQueueCount;
    }

    const std::string _path;
    FileStorage& _fileStorage;
    std::shared_ptr<ThreadRun> _run;  // none when the worker refused
    ConcurrentQueue<std::string> _queue;
    std::mutex _mutex;  // for all below, and for taking from the queue; never waited for by a thread that only logs
    std::shared_ptr<FileStream> _stream;
    bool _hasComplained = false;
};

LogIo::LogIo(FileStorage& fileStorage, std::int64_t unixSeconds, BackgroundWorker& backgroundWorker)
    : CurrentLogPath(fmt::format("{}/{}.log", TessaneConstants::LOG_PATH, unixSeconds)),
      _fileStorage(fileStorage),
      _current(std::make_shared<LogFileHandle>(CurrentLogPath, fileStorage)) {
    _current->StartWriter(backgroundWorker);
}

void LogIo::Write(std::string line) { _current->AddLog(std::move(line)); }

std::size_t LogIo::GetLogsToSaveCount() const { return _current->WriteQueueCount; }

void LogIo::Shutdown() { _current->Shutdown(); }

std::optional<std::string> LogIo::Read(std::string_view path) const {
    return path == CurrentLogPath ? ReadCurrent() : _fileStorage.LoadFile(path);
}

std::optional<std::string> LogIo::ReadCurrent() const { return _current->GetContent(); }

std::vector<std::string> LogIo::GetLogFilePaths() const {
    return _fileStorage.GetAllFilesInDirectory(TessaneConstants::LOG_PATH).value_or(FileStorage::Paths());
}

bool LogIo::RemoveLogFile(std::string_view path) { return path != CurrentLogPath && _fileStorage.RemoveFile(path); }

int LogFilesCleaner::CleanUp(int keepLogsAmount) {
    std::vector<std::string> paths = _logIo.GetLogFilePaths();
    std::erase(paths, _logIo.CurrentLogPath);
    int removed = 0;
    for (int index = 0; index < std::ssize(paths) - std::max(keepLogsAmount, 0); ++index)
        removed += _logIo.RemoveLogFile(paths[index]);
    return removed;
}

}  // namespace Tessane
