#include "framework/core/threading/ThreadPool.h"

#include "framework/core/threading/Dispatcher.h"

#include <algorithm>
#include <atomic>
#include <ranges>
#include <stdexcept>
#include <utility>

namespace Tessane {

namespace {

std::atomic<const ThreadPool*> newestPool = nullptr;  // while it serves

}  // namespace

ThreadPool::ThreadPool(const ILogger& logger, const ITimestampGenerator& timestampGenerator, bool storeStatusChange)
    : _logger(logger), _historyClock(storeStatusChange ? &timestampGenerator : nullptr) {
    if (newestPool.exchange(this)) _logger.Warning("one or more thread pools already exists, do you really need it?");
}

ThreadPool::~ThreadPool() { Shutdown(); }

std::shared_ptr<ThreadRun> ThreadPool::ExecuteActionInBackground(Dispatcher& dispatcher, BackgroundAction action,
                                                                 std::string_view name, int maxDurationMs) {
    if (!action) throw std::invalid_argument("action");
    auto guarded = [this, &dispatcher, action = std::move(action)](ThreadRun& run) {
        try {
            action(dispatcher, run);
        } catch (...) {
            const std::lock_guard lock(_mutex);
            _unhandledExceptions.push_back(std::current_exception());
        }
    };
    std::unique_lock lock(_mutex);  // held over the start, or a Shutdown in between would miss the run
    if (_isShutdown) return nullptr;
    const auto run = GetFreeThread().Start(std::move(guarded), name, maxDurationMs);
    lock.unlock();
    if (dispatcher.AmIOnTheMainThread() && OnActionAsked) OnActionAsked();
    return run;
}

ThreadPoolThread& ThreadPool::GetFreeThread() {
    if (_freeThreads.empty()) {
        _threads.push_back(std::make_unique<ThreadPoolThread>(
            ++_threadsCount, _historyClock, [this](ThreadPoolThread& thread) { ReturnThread(thread); }));
        _threadsInUse.push_back(_threads.back().get());
    } else {
        _threadsInUse.push_back(_freeThreads.back());
        _freeThreads.pop_back();
    }
    return *_threadsInUse.back();
}

void ThreadPool::ReturnThread(ThreadPoolThread& thread) {
    std::unique_lock lock(_mutex);
    std::erase(_threadsInUse, &thread);
    if (_isCleared) return;
    if (!_isShutdown) return _freeThreads.push_back(&thread);
    lock.unlock();
    _logger.Info("thread is shutdown, not adding to free");
}

void ThreadPool::Tick() {
    std::unique_lock lock(_mutex);
    const auto errors = std::exchange(_unhandledExceptions, {});
    lock.unlock();
    for (const std::exception_ptr& error : errors) _logger.Exception(error, {"Exception in background thread"});
}

void ThreadPool::Shutdown() {
    ClearSharedData();
    {
        const std::lock_guard lock(_mutex);
        if (std::exchange(_isShutdown, true)) return;
    }
    // Outside the lock: stopping a run calls whatever was hung on its token.
    for (ThreadPoolThread* thread : AllThreads()) thread->Shutdown();
}

bool ThreadPool::Join(std::chrono::milliseconds patience) {
    Shutdown();
    const auto deadline = std::chrono::steady_clock::now() + patience;
    bool haveAllEnded = true;
    for (ThreadPoolThread* thread : AllThreads()) {
        if (thread->WaitForEnd(deadline)) continue;
        haveAllEnded = false;
        const ThreadPoolThreadInfo info = thread->Info();
        _logger.Warning("background action still runs at quit: " + info.CurrentActionName, {info.LastDebugInfo});
    }
    Tick();  // no frame will come for what was thrown last
    return haveAllEnded;
}

ThreadPool::ThreadsInfo ThreadPool::GetThreadsInfo() const {
    const std::lock_guard lock(_mutex);
    ThreadsInfo info;
    for (const ThreadPoolThread* thread : _freeThreads | std::views::reverse)
        info.FreeThreads.push_back(thread->Info());
    for (const ThreadPoolThread* thread : _threadsInUse) info.ThreadsInUse.push_back(thread->Info());
    return info;
}

bool ThreadPool::IsRunning(bool includeNetworkThreads) {
    const auto counts = [=](const ThreadPoolThread* thread) {
        const ThreadPoolThreadInfo info = thread->Info();
        return !info.IsShutdown && (includeNetworkThreads || !info.IsWaitingForNetwork);
    };
    const std::lock_guard lock(_mutex);
    if (std::ranges::any_of(_threadsInUse, counts) || std::ranges::any_of(_freeThreads, counts)) return true;
    _threadsInUse.clear();
    _freeThreads.clear();
    _threadsCount = 0;
    _isCleared = true;
    ClearSharedData();
    return false;
}

std::vector<ThreadPoolThread*> ThreadPool::AllThreads() const {
    const std::lock_guard lock(_mutex);
    std::vector<ThreadPoolThread*> threads;
    for (const auto& thread : _threads) threads.push_back(thread.get());
    return threads;
}

void ThreadPool::ClearSharedData() {
    const ThreadPool* self = this;
    newestPool.compare_exchange_strong(self, nullptr);
}

}  // namespace Tessane
