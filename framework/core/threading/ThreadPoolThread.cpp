/*
 * Keeps one system thread that sleeps until Start hands it an action, runs that without the lock,
 * and then reports itself idle through the callback. The run it gives out calls SetState when the
 * action sleeps or wakes, which keeps waiting time out of the measured running time. A stop ends
 * the loop only once no action is pending.
 */
#include "framework/core/threading/ThreadPoolThread.h"

#include <fmt/format.h>
#include <pthread.h>
#include <utility>

namespace Tessane {

ThreadPoolThread::ThreadPoolThread(int number, const ITimestampGenerator* historyClock,
                                   std::function<void(ThreadPoolThread&)> onIdle)
    : _historyClock(historyClock), _onIdle(std::move(onIdle)) {
    _info.ThreadNumber = number;
    _info.ThreadName = fmt::format("Orvadel Thread Pool thread #{}", number);
    SetState(ThreadStatus::Waiting);
    _thread = std::jthread([this](std::stop_token stop) { Serve(stop); });
    pthread_setname_np(_thread.native_handle(), fmt::format("Pool #{}", number).c_str());  // takes 15 characters
}

std::shared_ptr<ThreadRun> ThreadPoolThread::Start(std::function<void(ThreadRun&)> action, std::string_view name,
                                                   int maxDurationMs) {
    // Before the lock, since SetState takes the same mutex, which is not recursive.
    SetState(ThreadStatus::Running);
    const std::lock_guard lock(_mutex);
    _info.CurrentActionName = name.empty() ? "unnamed action" : name;
    _info.MaxDurationMs = maxDurationMs;
    _action = std::move(action);
    _run = std::make_shared<ThreadRun>([this](ThreadStatus status) { SetState(status); });
    _changed.notify_all();
    return _run;
}

void ThreadPoolThread::Serve(std::stop_token stop) {
    std::unique_lock lock(_mutex);
    // Gives the predicate's answer, so an action set before a stop still runs. The predicate is
    // also tested before sleeping: a Start that comes between _onIdle and this line is not missed.
    while (_changed.wait(lock, stop, [this] { return _action != nullptr; })) {
        auto action = std::exchange(_action, nullptr);
        const auto run = _run;
        lock.unlock();
        action(*run);
        action = nullptr;  // what it holds is gone before the thread counts as idle
        SetState(ThreadStatus::Waiting);

        lock.lock();
        // Done before _onIdle, for after that call another thread may already have started the
        // next action and set these fields.
        _info.MaxDurationMs = 0;
        _info.CurrentActionName.insert(0, "(finished) ");
        lock.unlock();
        _onIdle(*this);
        lock.lock();
    }
    _info.IsShutdown = true;
    _changed.notify_all();
}

void ThreadPoolThread::Shutdown() {
    // The loop notices this stop only at its next wait; the run's own stop is what reaches an
    // action that is busy or asleep.
    _thread.request_stop();
    std::unique_lock lock(_mutex);
    const auto run = _run;
    lock.unlock();
    if (run) run->Shutdown();
}

bool ThreadPoolThread::WaitForEnd(std::chrono::steady_clock::time_point deadline) {
    std::unique_lock lock(_mutex);
    return _changed.wait_until(lock, deadline, [this] { return _info.IsShutdown; });
}

ThreadPoolThreadInfo ThreadPoolThread::Info() const {
    std::unique_lock lock(_mutex);
    ThreadPoolThreadInfo info = _info;
    if (info.Status == ThreadStatus::Running)
        info.RunningTimeMilliseconds =
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - _runningSince).count();
    const auto run = _run;
    lock.unlock();
    if (run) {
        info.LastDebugInfo = run->LastDebugInfo();
        info.IsWaitingForNetwork = run->IsWaitingForNetwork();
    }
    return info;
}

void ThreadPoolThread::SetState(ThreadStatus status) {
    const std::lock_guard lock(_mutex);
    _info.Status = status;
    // Starts anew at every change: an action that ran 3 s, slept, and has run 1 s since shows 1000
    // ms.
    _runningSince = std::chrono::steady_clock::now();
    if (_historyClock) _info.StatusChangeHistory.push_back({_historyClock->GetMillisecondsFromStartupDouble(), status});
}

}  // namespace Tessane
