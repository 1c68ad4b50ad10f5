#pragma once
#include "framework/core/threading/LockedObject.h"
#include "framework/errors/IAnrSaver.h"

#include <cstdint>
#include <memory>

namespace Tessane {

class FileStorage;

// What the two threads of the AnrDetector share. It has no clock: one thread steps it, the main thread resets it.
// A report lies on the disk only while the freeze lasts, so it stays only when the process dies in it.
class FreezeWatch {
public:
    static constexpr int StepMilliseconds = 500;

    FreezeWatch(int thresholdMilliseconds, std::shared_ptr<IAnrSaver> saver, FileStorage& fileStorage)
        : _anrDelay(thresholdMilliseconds), _saver(std::move(saver)), _fileStorage(fileStorage) {}

    void Step();  // StepMilliseconds have passed

    void Reset();  // the main thread lives
    void Pause();
    void Resume();

private:
    struct State {
        bool IsPaused = false;
        bool HasLivedSinceStep = true;  // the main thread; tells a step that writes a report whether the freeze ended
        std::int64_t SilentMilliseconds = 0;  // since the last reset
        std::optional<std::string> ReportPath;
    };

    const int _anrDelay;
    const std::shared_ptr<IAnrSaver> _saver;
    FileStorage& _fileStorage;
    // Not locked while the report is written: the first frame after the freeze would wait for that.
    LockedObject<State> _state;
};

}  // namespace Tessane
