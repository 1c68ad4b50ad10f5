#pragma once
#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

namespace Tessane {

enum class ThreadStatus { Unknown, Running, Waiting };
constexpr std::string_view NamesOf(ThreadStatus) { return "Unknown Running Waiting"; }

// The handle of one background action: the action sleeps on it, and any thread may wake it or tell it to stop, also
// after the action has ended. `debugInfo` is what the watchdog shows when the action takes too long.
class ThreadRun {
public:
    explicit ThreadRun(std::function<void(ThreadStatus)> setState) : _setState(std::move(setState)) {}

    // For the action itself. False only when the run is shut down; true after a Resume and when the time is up.
    bool Wait(std::string_view debugInfo);
    bool Wait(int milliseconds, std::string_view debugInfo);

    // For the action itself. The time between these two is not running time.
    void NetworkRequestWait();
    void NetworkRequestResume();

    void Resume(std::string_view debugInfo);  // when nobody waits, it ends the next wait; several count as one
    void Shutdown();

    bool IsShutdown() const { return _stop.stop_requested(); }
    std::stop_token CancellationToken() const { return _stop.get_token(); }
    std::string LastDebugInfo() const;
    bool IsWaitingForNetwork() const;

private:
    bool Sleep(std::optional<int> milliseconds, std::string debugInfo);
    void SetNetworkWait(bool isWaiting, std::string_view debugInfo);

    const std::function<void(ThreadStatus)> _setState;  // only called while the action lasts
    std::stop_source _stop;
    mutable std::mutex _mutex;
    std::condition_variable_any _resumed;
    bool _isResumed = false, _isAsleep = false, _isWaitingForNetwork = false;
    std::string _lastDebugInfo = "ThreadRun constructor";
};

}  // namespace Tessane
