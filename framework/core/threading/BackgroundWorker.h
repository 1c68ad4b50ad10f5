#pragma once
#include "framework/core/log/ILogger.h"
#include "framework/core/threading/ThreadRun.h"

#include <memory>

namespace Tessane {

class Dispatcher;
class ThreadPool;

// It posts its results to the dispatcher. What it throws is logged at the next tick.
using BackgroundAction = std::function<void(Dispatcher&, ThreadRun&)>;

// Hands actions to the thread pool, from any thread. For work with one result, RunAside is shorter.
class BackgroundWorker {
public:
    BackgroundWorker(ThreadPool& threadPool, Tessane::Dispatcher& dispatcher, const ILogger& logger);

    // Null after quit: the action is dropped. The watchdog reports an action that runs for `maxDurationMs` without a
    // wait; 0 means five seconds.
    std::shared_ptr<ThreadRun> TryExecuteOnBackgroundThread(BackgroundAction action, std::string_view name,
                                                            int maxDurationMs = 0);

    Tessane::Dispatcher& Dispatcher;

private:
    ThreadPool& _threadPool;
    const LoggerWrapper _logger;
};

}  // namespace Tessane
