/*
 * Lets an action sleep and other threads wake or stop it, by means of one mutex, a flag for a
 * pending wake-up and a stop source. Each change of state goes to _setState while the mutex is
 * held, so the changes arrive in the order in which they happened.
 */
#include "framework/core/threading/ThreadRun.h"

#include <fmt/format.h>
#include <utility>

namespace Tessane {

bool ThreadRun::Wait(std::string_view debugInfo) { return Sleep(std::nullopt, fmt::format("Wait() : {}", debugInfo)); }

bool ThreadRun::Wait(int milliseconds, std::string_view debugInfo) {
    return Sleep(milliseconds, fmt::format("Wait({}) : {}", milliseconds, debugInfo));
}

bool ThreadRun::Sleep(std::optional<int> milliseconds, std::string debugInfo) {
    std::unique_lock lock(_mutex);
    _lastDebugInfo = std::move(debugInfo);
    // Returns before the flag is looked at, so a pending Resume is kept for the next real wait.
    if (milliseconds && *milliseconds <= 0) {
        _lastDebugInfo += " => neglected because of negative wait time";
        return !IsShutdown();
    }
    if (IsShutdown()) {
        _lastDebugInfo += " => neglected because of shutdown";
        return false;
    }

    _setState(ThreadStatus::Waiting);
    _isAsleep = true;
    const auto isResumed = [this] { return _isResumed; };
    if (milliseconds)
        _resumed.wait_for(lock, _stop.get_token(), std::chrono::milliseconds(*milliseconds), isResumed);
    else
        _resumed.wait(lock, _stop.get_token(), isResumed);
    _isResumed = false;
    // Still set when the time ran out or when the Resume had come before the sleep; a Resume
    // during the sleep has cleared it and reported Running itself. After a shutdown the state
    // stays Waiting.
    if (std::exchange(_isAsleep, false) && !IsShutdown()) _setState(ThreadStatus::Running);
    return !IsShutdown();
}

void ThreadRun::NetworkRequestWait() { SetNetworkWait(true, "NetworkRequestWait()"); }
void ThreadRun::NetworkRequestResume() { SetNetworkWait(false, "NetworkRequestResume()"); }

void ThreadRun::SetNetworkWait(bool isWaiting, std::string_view debugInfo) {
    const std::lock_guard lock(_mutex);
    // Nothing blocks here: only the reported state changes, so the watchdog leaves the action
    // alone during its request.
    _isWaitingForNetwork = isWaiting;
    _lastDebugInfo = debugInfo;
    _setState(isWaiting ? ThreadStatus::Waiting : ThreadStatus::Running);
}

void ThreadRun::Resume(std::string_view debugInfo) {
    const std::lock_guard lock(_mutex);
    _lastDebugInfo.assign("Resume() : ").append(debugInfo);
    _isResumed = true;
    // It counts as running from now on, not from when the system gets round to it: whoever woke it never sees it idle.
    if (std::exchange(_isAsleep, false) && !IsShutdown()) _setState(ThreadStatus::Running);
    _resumed.notify_all();
}

void ThreadRun::Shutdown() {
    // The stop comes before the wake-up, so that Resume does not report Running and the woken Wait
    // answers false.
    _stop.request_stop();
    Resume("shutdown");
}

std::string ThreadRun::LastDebugInfo() const {
    const std::lock_guard lock(_mutex);
    return _lastDebugInfo;
}

bool ThreadRun::IsWaitingForNetwork() const {
    const std::lock_guard lock(_mutex);
    return _isWaitingForNetwork;
}

}  // namespace Tessane
