#include "framework/errors/FreezeWatch.h"

#include "framework/core/files/FileStorage.h"
#include "framework/errors/ErrorInfo.h"

#include <utility>

namespace Tessane {

void FreezeWatch::Step() {
    _counter += StepMilliseconds;
    if (_isPaused) return;
    if (!_isMainThreadAlive.exchange(false) && _counter >= _anrDelay) Report();
}

void FreezeWatch::Report() {
    std::unique_lock lock(_mutex);
    if (_reportPath) return;
    lock.unlock();
    const std::optional<std::string> path = _saver->SaveAnr(AnrReportsFolder);
    if (!path) return;

    lock.lock();
    if (!_isMainThreadAlive) {
        _reportPath = path;
        return;
    }
    lock.unlock();
    _fileStorage.RemoveFile(*path);  // it has ended meanwhile, and after a pause or the quit no further frame comes
}

void FreezeWatch::Reset() {
    _isMainThreadAlive = true;
    _counter = 0;
    std::unique_lock lock(_mutex);
    const std::optional<std::string> path = std::exchange(_reportPath, std::nullopt);
    lock.unlock();
    if (path) _fileStorage.RemoveFile(*path);
}

void FreezeWatch::Pause() {
    _isPaused = true;
    Reset();
}

void FreezeWatch::Resume() {
    Reset();
    _isPaused = false;
}

}  // namespace Tessane
