#pragma once
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/log/ILogger.h"
#include "framework/core/threading/BackgroundWorker.h"
#include "framework/core/threading/ThreadPoolThread.h"

namespace Tessane {

// Background threads, made whenever none is free and used again, the most recently returned first. Others reach it
// through the BackgroundWorker. Any thread may call it; Tick, Shutdown and Join belong to the main thread.
class ThreadPool final : public IMainThreadTicker {
public:
    struct ThreadsInfo {
        std::vector<ThreadPoolThreadInfo> FreeThreads;   // the next one to be taken first
        std::vector<ThreadPoolThreadInfo> ThreadsInUse;  // in the order they were taken
    };

    ThreadPool(const ILogger& logger, const ITimestampGenerator& timestampGenerator, bool storeStatusChange);
    ~ThreadPool() override;  // waits for its threads, however long they take: Join first

    // Null after Shutdown. An empty action is a std::invalid_argument.
    std::shared_ptr<ThreadRun> ExecuteActionInBackground(Dispatcher& dispatcher, BackgroundAction action,
                                                         std::string_view name, int maxDurationMs);
    void Tick() override;  // logs what the actions have thrown

    void Shutdown();  // stops every run; idle threads end at once, busy ones after their action
    // Shuts down and waits for all threads together. False when some action goes on: the log names it.
    bool Join(std::chrono::milliseconds patience);

    // Called on the main thread whenever that has asked for an action, which has begun by then. A test that waits here
    // for the action's end gets the same order each time.
    std::function<void()> OnActionAsked;

    ThreadsInfo GetThreadsInfo() const;
    // Whether a thread is left. If none is, the pool forgets them all and takes no thread back any more.
    bool IsRunning(bool includeNetworkThreads);

private:
    ThreadPoolThread& GetFreeThread();
    void ReturnThread(ThreadPoolThread& thread);
    std::vector<ThreadPoolThread*> AllThreads() const;
    void ClearSharedData();

    const ILogger& _logger;  // never used under the lock: who listens to the log may ask for a thread
    const ITimestampGenerator* const _historyClock;

    mutable std::mutex _mutex;
    std::vector<ThreadPoolThread*> _freeThreads, _threadsInUse;
    std::vector<std::exception_ptr> _unhandledExceptions;
    int _threadsCount = 0;
    bool _isShutdown = false, _isCleared = false;
    std::vector<std::unique_ptr<ThreadPoolThread>> _threads;  // last: they use all the others
};

}  // namespace Tessane
