#include "framework/core/threading/Dispatcher.h"

#include "engine/base/Console.h"

#include <future>

namespace Tessane {

Dispatcher::Dispatcher(Event<>& quitEvent) { Listen(quitEvent, &Dispatcher::OnAppQuit); }

bool Dispatcher::TryExecuteOnMainThreadAsync(std::function<void()> action) {
    const std::lock_guard lock(_mutex);
    if (_isAppShuttingDown) return false;
    _actions.push_back(std::move(action));
    return true;
}

bool Dispatcher::TryExecuteOnMainThread(const std::function<void()>& action) {
    if (AmIOnTheMainThread()) {
        if (action) action();
        return true;
    }
    // Only the queued function holds the promise, so the wait ends when it is dropped, however the action ended.
    auto held = std::make_shared<std::promise<void>>();
    const std::future<void> dropped = held->get_future();
    const bool isAccepted = TryExecuteOnMainThreadAsync([&action, held = std::move(held)] {
        if (action) action();
    });
    dropped.wait();
    return isAccepted;
}

std::size_t Dispatcher::QueuedActionsCount() const {
    const std::lock_guard lock(_mutex);
    return _actions.size();
}

void Dispatcher::Tick() {
    for (;;) {
        std::unique_lock lock(_mutex);
        if (_actions.empty()) return;
        const std::function<void()> action = std::move(_actions.front());
        _actions.pop_front();
        lock.unlock();
        if (action) action();
    }
}

void Dispatcher::OnAppQuit() {
    {
        const std::lock_guard lock(_mutex);
        _isAppShuttingDown = true;
    }
    // There is no next frame for the rest, and the quit's later listeners still have things to save.
    while (QueuedActionsCount() > 0) {
        try {
            Tick();
        } catch (...) {
            Console::Exception(std::current_exception());
        }
    }
}

}  // namespace Tessane
