#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

#include <optional>

namespace Tessane {

class AssetsLoader;

// Frees memory in one heavy pass: it waits for the loads in progress, pauses the asset service, gives freed memory back
// to the system and, now and then, lets the engine forget what nobody holds. Make only one. Main thread only.
class ResourceCleanerHeavy final : public Owner {
public:
    static constexpr double MAX_RESOURCE_CLEAN_WAIT_TIME_SEC = 5;  // for the loads in progress
    static constexpr double SUPPRESS_CLEANING_TIMEOUT = 5;         // seconds

    // The engine unloads in every `unloadFrequency`-th pass; with 0 in every one. `assets` must outlive it.
    ResourceCleanerHeavy(const ILogger& logger, AssetsLoader& assets, std::uint32_t unloadFrequency);

    // Handled at the dispatcher's next drain. With neither flag it only calls back. A call during a pass joins that
    // pass. Once the application is quitting nothing happens, and no call comes.
    void Clean(Callback<> onFinished, bool force, bool forceResourcesUnload);
    void OnCleanFinishedOnce(Callback<> callback);  // at once when it is added by another such callback
    bool IsCleaning() const { return _pass.IsRunning(); }
    bool IsShuttingDown() const;

    // A pass that begins while cleaning is suppressed calls back at once, and cleans when that is over.
    void PauseCleaning();
    void ResumeCleaning() { _suppressedSince.reset(); }
    bool IsCleaningSuppressed() const;

    void ResetWaitTime() { _shouldResetWaitTime = true; }  // the wait for loads gets its whole time again

private:
    void HandleRequest(const Callback<>& onFinished, bool force, bool forceResourcesUnload);
    Routine RunPass(bool forceResourcesUnload);
    Routine WaitForLoads();
    Routine Collect();
    void UnloadIfDue(bool isForced);
    void Finish();

    const LoggerWrapper _logger;
    AssetsLoader& _assets;
    const std::uint32_t _unloadFrequency;
    std::uint32_t _unloadCounter = 1;
    Latest _pass;
    std::vector<Callback<>> _onFinished;
    std::optional<double> _suppressedSince;
    bool _isCollecting = false, _isCallingBack = false, _shouldResetWaitTime = false;
};

}  // namespace Tessane
