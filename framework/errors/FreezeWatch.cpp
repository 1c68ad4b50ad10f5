/*
 * Counts the steps since the last sign of life and has one report written when they reach the
 * threshold. The next sign of life deletes it.
 */
#include "framework/errors/FreezeWatch.h"

#include "framework/core/files/FileStorage.h"
#include "framework/errors/ErrorInfo.h"

#include <utility>

namespace Tessane {

void FreezeWatch::Step() {
    const bool needsReport = _state.Get([this](State& state) {
        state.SilentMilliseconds += StepMilliseconds;
        // With a threshold of 5000, the tenth step after a reset reports. If saving fails, no path
        // is kept and the next step tries again.
        if (state.IsPaused || std::exchange(state.HasLivedSinceStep, false)) return false;
        return state.SilentMilliseconds >= _anrDelay && !state.ReportPath;
    });
    const auto path = needsReport ? _saver->SaveAnr(AnrReportsFolder) : std::nullopt;
    if (!path) return;

    const bool hasEndedMeanwhile = _state.Get([&](State& state) {
        // This step found the flag cleared, so if it is set now, a reset came during the writing.
        if (!state.HasLivedSinceStep) state.ReportPath = path;
        return state.HasLivedSinceStep;
    });
    if (hasEndedMeanwhile) _fileStorage.RemoveFile(*path);  // after a pause or the quit no further frame does it
}

void FreezeWatch::Reset() {
    const auto path = _state.Get([](State& state) {
        state.HasLivedSinceStep = true;
        state.SilentMilliseconds = 0;
        return std::exchange(state.ReportPath, std::nullopt);
    });
    if (path) _fileStorage.RemoveFile(*path);
}

void FreezeWatch::Pause() {
    _state.Invoke([](State& state) { state.IsPaused = true; });
    Reset();
}

void FreezeWatch::Resume() {
    // The silence goes on growing in a pause, so it is cleared before it counts again.
    Reset();
    _state.Invoke([](State& state) { state.IsPaused = false; });
}

}  // namespace Tessane
