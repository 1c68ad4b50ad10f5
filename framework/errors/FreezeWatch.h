#pragma once
#include "engine/base/Namespaces.h"
#include "framework/errors/IAnrSaver.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>

namespace Tessane {

class FileStorage;

// What the two threads of the AnrDetector share. It has no clock: one thread steps it, the main thread resets it.
// A report lies on the disk only while the freeze lasts, so it stays only when the process dies in it.
class FreezeWatch {
public:
    static constexpr int StepMilliseconds = 500;

    FreezeWatch(int thresholdMilliseconds, std::shared_ptr<IAnrSaver> saver, FileStorage& fileStorage)
        : _anrDelay(thresholdMilliseconds), _saver(std::move(saver)), _fileStorage(fileStorage) {}

    void Step();  // so much time has passed

    void Reset();  // the main thread lives
    void Pause();
    void Resume();

private:
    void Report();

    const int _anrDelay;
    const std::shared_ptr<IAnrSaver> _saver;
    FileStorage& _fileStorage;
    std::atomic<bool> _isMainThreadAlive = true, _isPaused = false;
    std::atomic<std::int64_t> _counter = 0;  // milliseconds since the last reset

    std::mutex _mutex;  // never held while the report is written: the first frame after the freeze would wait for that
    std::optional<std::string> _reportPath;
};

}  // namespace Tessane
