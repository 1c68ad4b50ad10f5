#include "framework/core/threading/BackgroundWorker.h"

#include "framework/core/threading/Dispatcher.h"
#include "framework/core/threading/ThreadPool.h"

#include <fmt/format.h>

namespace Tessane {

BackgroundWorker::BackgroundWorker(ThreadPool& threadPool, Tessane::Dispatcher& dispatcher, const ILogger& logger)
    : Dispatcher(dispatcher), _threadPool(threadPool), _logger(logger.GetWrapper("BACKGROUND_WORKER")) {}

std::shared_ptr<ThreadRun> BackgroundWorker::TryExecuteOnBackgroundThread(BackgroundAction action,
                                                                          std::string_view name, int maxDurationMs) {
    if (Dispatcher.IsAppShuttingDown()) return nullptr;
    _logger.Info(fmt::format("executing action in background: {}", name));
    return _threadPool.ExecuteActionInBackground(Dispatcher, std::move(action), name, maxDurationMs);
}

}  // namespace Tessane
