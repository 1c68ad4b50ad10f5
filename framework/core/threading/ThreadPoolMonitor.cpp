/*
 * Looks at the pool's busy threads at a fixed interval and logs an error for each action that has
 * run for its limit or longer. The controller's events reach the watching thread through an atomic
 * flag, which makes it skip a check, or through the stop that ends its loop.
 */
#include "framework/core/threading/ThreadPoolMonitor.h"

#include "framework/core/ApplicationController.h"
#include "framework/core/threading/ThreadPool.h"

#include <fmt/format.h>
#include <pthread.h>

namespace Tessane {

ThreadPoolMonitor::ThreadPoolMonitor(const ILogger& logger, ApplicationController& controller,
                                     const ThreadPool& threadPool)
    : _logger(logger.GetWrapper("THREAD_POOL_MONITOR")),
      _threadPool(threadPool),
      _thread([this](std::stop_token stop) { Watch(stop); }) {
    pthread_setname_np(_thread.native_handle(), "PoolMonitor");
    Listen(controller.QuitEvent, [this] { _thread = {}; });  // stops and joins it
    Listen(controller.PauseEvent, [this] { _resetNextCheck = true; });
    Listen(controller.FocusEvent, [this] { _resetNextCheck = true; });
}

void ThreadPoolMonitor::Watch(std::stop_token stop) {
    _logger.Info("starting...");
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any sleep;
    // False when the time is up, which leads to a check; true as soon as a stop is asked for, so
    // quitting need not sit out the interval. The mutex guards no data: the wait just needs one.
    while (!sleep.wait_for(lock, stop, std::chrono::milliseconds(DELAY_MS), [&] { return stop.stop_requested(); }))
        Check();
}

void ThreadPoolMonitor::Check() {
    if (_resetNextCheck.exchange(false)) return;
    for (const ThreadPoolThreadInfo& thread : _threadPool.GetThreadsInfo().ThreadsInUse) {
        // An action without a limit of its own is reported from 5000 ms on, and again at later
        // checks while it keeps running.
        const int limit = thread.MaxDurationMs > 0 ? thread.MaxDurationMs : THREAD_MAX_WORK_TIME_MILLISECONDS;
        if (thread.Status == ThreadStatus::Running && thread.RunningTimeMilliseconds >= limit)
            _logger.Error(
                fmt::format("thread name: \"{}\" is running for over {} [ms]", thread.CurrentActionName, limit),
                {thread.LastDebugInfo});
    }
}

}  // namespace Tessane
