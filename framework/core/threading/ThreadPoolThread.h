#pragma once
#include "framework/core/threading/ThreadRun.h"
#include "framework/core/time/IClocks.h"

#include <chrono>
#include <memory>
#include <thread>
#include <vector>

namespace Tessane {

struct ThreadStatusChange {
    double Timestamp = 0;  // milliseconds since start-up
    ThreadStatus Status = ThreadStatus::Unknown;
};

// What one pool thread was doing at the moment of asking.
struct ThreadPoolThreadInfo {
    int ThreadNumber = 0;
    std::string ThreadName;
    std::string CurrentActionName;  // of an idle thread: the last one, behind "(finished) "
    bool IsShutdown = false;        // the system thread has ended
    ThreadStatus Status = ThreadStatus::Unknown;
    double RunningTimeMilliseconds = 0;  // since the action began or last waited
    int MaxDurationMs = 0;               // less than 1: the watchdog's own limit
    std::string LastDebugInfo;
    bool IsWaitingForNetwork = false;
    std::vector<ThreadStatusChange> StatusChangeHistory;
};

// One thread of the ThreadPool. It runs one action at a time and measures it.
class ThreadPoolThread {
public:
    // `onIdle` is called on the thread after each action. A status history is kept only with a `historyClock`.
    ThreadPoolThread(int number, const ITimestampGenerator* historyClock,
                     std::function<void(ThreadPoolThread&)> onIdle);

    // Only while it is idle. The action must not throw. It runs even when a Shutdown comes before its turn.
    std::shared_ptr<ThreadRun> Start(std::function<void(ThreadRun&)> action, std::string_view name, int maxDurationMs);
    void Shutdown();  // stops the run; the thread ends once it is idle
    bool WaitForEnd(std::chrono::steady_clock::time_point deadline);

    ThreadPoolThreadInfo Info() const;

private:
    void Serve(std::stop_token stop);
    void SetState(ThreadStatus status);

    const ITimestampGenerator* const _historyClock;
    const std::function<void(ThreadPoolThread&)> _onIdle;

    mutable std::mutex _mutex;  // a run takes it under its own lock, so never call the run with it held
    std::condition_variable_any _changed;
    ThreadPoolThreadInfo _info;
    std::chrono::steady_clock::time_point _runningSince;
    std::function<void(ThreadRun&)> _action;
    std::shared_ptr<ThreadRun> _run;
    std::jthread _thread;  // last: it uses all the others
};

}  // namespace Tessane
