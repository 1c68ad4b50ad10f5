// Something that happens on one object: templates wire operations to it, owners Listen to it.
#pragma once
#include "engine/scene/Callback.h"

#include <algorithm>
#include <array>
#include <bit>
#include <vector>

namespace Engine {

struct Wiring;  // the operations that a template has bound to one event
void CallWired(const Wiring& wiring, const void* argument);

// Tells member functions apart. All zero for a lambda, which is like no other.
using MethodId = std::array<std::uintptr_t, 2>;
template <class F>
MethodId IdOf(const F& function) {
    if constexpr (std::is_member_function_pointer_v<F>)
        return std::bit_cast<MethodId>(function);
    else
        return {};
}

// It never keeps a listener alive. Raising calls the template's operations, then the listeners in the order they came.
// It works on a copy of the list, so a listener may change the list, and even end the event itself. An exception
// reaches whoever raised the event. Main thread only.
template <class... Args>
class Event {
public:
    void operator()(Args... args) {
        DropDead();
        const std::vector<Handler> handlers = _handlers;
        if (const auto wired = Wired) {
            const void* last = nullptr;
            ((last = &args), ...);
            CallWired(*wired, last);
        }
        for (const Handler& handler : handlers) handler.Call(args...);
    }

    void Clear() { _handlers.clear(); }  // forgets the listeners, not what the template has wired
    bool HasHandler(const Owner& owner, MethodId method) const {
        return std::ranges::any_of(_handlers, [&](const Handler& handler) { return handler.Is(owner, method); });
    }

    std::shared_ptr<const Wiring> Wired;

private:
    friend class Owner;
    struct Handler {
        Callback<Args...> Call;
        MethodId Method;
        bool Is(const Owner& owner, MethodId method) const {
            return method != MethodId{} && Method == method && Call.IsBy(owner) && Call.IsLive();
        }
    };

    bool Subscribe(const Owner& owner, MethodId method, Callback<Args...> call) {
        DropDead();
        if (HasHandler(owner, method)) return false;
        _handlers.push_back({std::move(call), method});
        return true;
    }
    void Unsubscribe(const Owner& owner, MethodId method) {
        std::erase_if(_handlers, [&](const Handler& handler) { return handler.Is(owner, method); });
    }
    void DropDead() {
        std::erase_if(_handlers, [](const Handler& handler) { return !handler.Call.IsLive(); });
    }

    std::vector<Handler> _handlers;
};

}  // namespace Engine
