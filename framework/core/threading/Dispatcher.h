#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/IMainThreadTicker.h"

#include <deque>
#include <mutex>
#include <thread>

namespace Tessane {

// Runs on the main thread what any thread posts, in the order of posting. The main thread is the one that made it.
// At quit it runs all that it has accepted, and accepts nothing more.
class Dispatcher final : public Owner, public IMainThreadTicker {
public:
    explicit Dispatcher(Event<>& quitEvent);

    // Never runs the action inside the call. False after quit: the action is dropped.
    bool TryExecuteOnMainThreadAsync(std::function<void()> action);

    // On the main thread it runs the action at once, even after quit. Another thread waits for the action's end and
    // gets true, also when it threw; or gets false, and then the action never runs.
    bool TryExecuteOnMainThread(const std::function<void()>& action);

    bool AmIOnTheMainThread() const { return std::this_thread::get_id() == _mainThreadId; }
    bool IsAppShuttingDown() const { return _isAppShuttingDown; }
    std::size_t QueuedActionsCount() const;

    // Runs actions until none is left, also those that come meanwhile. An exception reaches the caller; the rest stays
    // queued.
    void Tick() override;

private:
    void OnAppQuit();

    const std::thread::id _mainThreadId = std::this_thread::get_id();
    mutable std::mutex _mutex;
    std::deque<std::function<void()>> _actions;
    std::atomic<bool> _isAppShuttingDown = false;  // set under the lock, so no post slips in behind the last drain
};

}  // namespace Tessane
