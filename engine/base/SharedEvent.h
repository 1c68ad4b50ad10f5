#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace Engine {

// An event that any thread may raise and subscribe to. Handlers run on the raising thread and outside the event's lock.
// A target is held weakly, and strongly during its call. What stays on the main thread uses Event.
template <class... Args>
class SharedEvent {
public:
    template <class Target>
    void Subscribe(const std::shared_ptr<Target>& target, void (Target::*method)(Args...)) {
        const std::lock_guard lock(_mutex);
        _handlers.push_back({target, [object = target.get(), method](Args... args) { (object->*method)(args...); }});
    }

    void operator()(Args... args) {
        std::unique_lock lock(_mutex);
        std::erase_if(_handlers, [](const Handler& handler) { return handler.Target.expired(); });
        const std::vector<Handler> handlers = _handlers;
        lock.unlock();
        for (const Handler& handler : handlers)
            if (const auto held = handler.Target.lock()) handler.Call(args...);
    }

private:
    struct Handler {
        std::weak_ptr<void> Target;
        std::function<void(Args...)> Call;
    };
    std::mutex _mutex;
    std::vector<Handler> _handlers;
};

}  // namespace Engine
