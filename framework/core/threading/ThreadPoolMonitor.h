#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

#include <thread>

namespace Tessane {

class ApplicationController;
class ThreadPool;

// The watchdog: from a thread of its own, until quit, it logs each pool action that runs too long without a wait.
class ThreadPoolMonitor final : public Owner {
public:
    static constexpr int DELAY_MS = 2000;  // between two checks
    static constexpr int THREAD_MAX_WORK_TIME_MILLISECONDS = 5000;

    ThreadPoolMonitor(const ILogger& logger, ApplicationController& controller, const ThreadPool& threadPool);

    // Checks once. The first check after a change of pause or focus is skipped: the system may have held the threads.
    void Check();

private:
    void Watch(std::stop_token stop);

    const LoggerWrapper _logger;
    const ThreadPool& _threadPool;
    std::atomic<bool> _resetNextCheck = false;
    std::jthread _thread;  // last: it uses all the others
};

}  // namespace Tessane
