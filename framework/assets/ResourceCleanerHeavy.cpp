/*
 * Frees memory in passes: a pass waits for the running load, pauses loading, trims the heap,
 * unloads unused assets when that is due, then resumes loading and calls back. Clean hands a
 * request to the main thread, where HandleRequest starts a pass or joins the one that is running.
 * Callbacks gather in one list, which Finish empties.
 */
#include "framework/assets/ResourceCleanerHeavy.h"

#include "engine/platform/Application.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/threading/RunAside.h"

#include <fmt/format.h>
#include <malloc.h>

namespace Tessane {

namespace {

double Now() { return Services::Core()->TimestampGenerator.GetSecondsFromStartup(); }

}  // namespace

ResourceCleanerHeavy::ResourceCleanerHeavy(const ILogger& logger, AssetsLoader& assets, std::uint32_t unloadFrequency)
    : _logger(logger.GetWrapper("CLEANER")), _assets(assets), _unloadFrequency(unloadFrequency) {
    Listen(Services::Core()->ApplicationController.PauseEvent, [this](bool paused) {
        if (!paused) ResetWaitTime();
    });
}

// The dispatcher is the first to hear of the quit.
bool ResourceCleanerHeavy::IsShuttingDown() const { return Services::Core()->Dispatcher.IsAppShuttingDown(); }

void ResourceCleanerHeavy::Clean(Callback<> onFinished, bool force, bool forceResourcesUnload) {
    // Once the app is shutting down, a request is dropped and onFinished isn't called.
    // HandleRequest checks again, as the quit may come before its turn.
    if (IsShuttingDown()) return;
    _logger.Info("clean request");
    const Callback<> handle = Late([=, this] { HandleRequest(onFinished, force, forceResourcesUnload); });
    Services::Core()->Dispatcher.TryExecuteOnMainThreadAsync(handle);
}

void ResourceCleanerHeavy::OnCleanFinishedOnce(Callback<> callback) {
    if (!callback.IsSet()) return;
    // Finish has already taken the list by now, so a callback added to it would wait for the next
    // Finish.
    if (_isCallingBack) {
        _logger.Info("during finished execution, call action right away");
        return callback();
    }
    _logger.Info("adding action to on finished event");
    _onFinished.push_back(std::move(callback));
}

void ResourceCleanerHeavy::PauseCleaning() {
    // A suppression still in force isn't extended; the timeout counts from the first call.
    if (!IsCleaningSuppressed()) _suppressedSince = Now();
}

bool ResourceCleanerHeavy::IsCleaningSuppressed() const {
    // The sign is ignored, so a clock that jumps back by more than the timeout ends the
    // suppression as well.
    return _suppressedSince && std::abs(Now() - *_suppressedSince) <= SUPPRESS_CLEANING_TIMEOUT;
}

void ResourceCleanerHeavy::HandleRequest(const Callback<>& onFinished, bool force, bool forceResourcesUnload) {
    if (IsShuttingDown()) return;
    if (!force && !forceResourcesUnload) return onFinished();
    // Added before the check below, so that a request which meets a running pass is answered by
    // it. That pass keeps the unload flag it began with.
    OnCleanFinishedOnce(onFinished);
    if (IsCleaning()) return _logger.Info("in progress... not starting again");
    _logger.Info("cleaning resources");
    Run(_pass, RunPass(forceResourcesUnload));
}

Routine ResourceCleanerHeavy::RunPass(bool forceResourcesUnload) {
    _logger.Info("clean coroutine started");
    if (IsCleaningSuppressed()) {
        _logger.Info("Cleaning suppressed, calling 'finished' and waiting...");
        // Answers the callers before anything is freed, so they don't wait for the suppression to
        // end; the pass itself goes on afterwards.
        Finish();
        co_await Until([this] { return !IsCleaningSuppressed(); });
    }
    co_await WaitForLoads();
    _logger.Info("all bundles loaded");
    // Loading stays paused through the trim and the unload, until Finish resumes it.
    _assets.PauseLoading();
    co_await Collect();
    UnloadIfDue(forceResourcesUnload);
    Finish();  // also after a suppression: others may have joined the pass since
    _logger.Info("clean coroutine finished");
}

Routine ResourceCleanerHeavy::WaitForLoads() {
    for (double start = Now(); _assets.IsCurrentlyLoadingAsset();) {
        // Handled before the limit is checked, so that a reset counts before the time already
        // waited can end the loop.
        if (std::exchange(_shouldResetWaitTime, false)) start = Now();
        if (const double waited = Now() - start; waited > MAX_RESOURCE_CLEAN_WAIT_TIME_SEC) {
            _logger.Info(fmt::format("waiting too long for bundle load...\nwait time: {}", waited));
            break;
        }
        _logger.Info("wait bundles to load");
        co_await Frames(1);
    }
}

Routine ResourceCleanerHeavy::Collect() {
    _logger.Info("gc start");
    // Set before the work starts, so that a quick completion isn't overwritten and the wait below
    // can end.
    _isCollecting = true;
    RunAside(
        "Collapse GC Clean", [] { return malloc_trim(0); }, Late([this] { _isCollecting = false; }));
    co_await Until([this] { return !_isCollecting; });
}

void ResourceCleanerHeavy::UnloadIfDue(bool isForced) {
    ++_unloadCounter;
    // With a frequency of 3, two passes return here and the third unloads and sets the counter
    // back to 0. A forced unload also restarts the count. A frequency of 0 unloads in each pass,
    // and its test keeps the remainder from dividing by zero.
    if (!isForced && _unloadFrequency != 0 && _unloadCounter % _unloadFrequency != 0) return;
    if (isForced) _logger.Info("forced unload of unused assets");
    _logger.Info("gc finished, starting unload unused assets");
    Application::Current().UnloadUnusedAssets();
    _logger.Info("unload unused finished");
    _unloadCounter = 0;
}

void ResourceCleanerHeavy::Finish() {
    _assets.ResumeLoading();
    const Temporarily callingBack(_isCallingBack, true);
    // The list is swapped out first, so callbacks that make new requests can't change what this
    // loop runs over.
    for (const Callback<>& callback : std::exchange(_onFinished, {})) callback();
}

}  // namespace Tessane
