#pragma once
#include "engine/base/Callable.h"
#include "engine/scene/Routine.h"

#include <concepts>

namespace Engine {

// What Owner::Late gives. It becomes whichever Callback it is handed to.
template <class F>
struct LateCall {
    std::shared_ptr<Activity> By;
    F Function;
};
template <class F>
LateCall(std::shared_ptr<Activity>, F) -> LateCall<F>;

// For what has to happen even if whoever asked is gone by then. The lambda captures only values and Refs, never `this`.
template <class F>
LateCall<F> WithoutOwner(F function) {
    return {nullptr, std::move(function)};
}

// A function to be called later. A lambda with captures has to be wrapped in its owner's Late(...), so that it does
// nothing once the owner is gone, or in WithoutOwner(...). Calling an empty one does nothing. Call it on the main
// thread; other threads may carry it and drop it.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class F>
    Callback(LateCall<F> late)
        : _call(std::make_shared<Call>(std::move(late.By), [f = std::move(late.Function)](Args... args) mutable {
              CallWithWhatItTakes(f, args...);
          })) {}
    template <std::convertible_to<void (*)(Args...)> F>
    Callback(F function) : _call(std::make_shared<Call>(nullptr, function)) {}
    // Another callback that can take these arguments, as a Callback<bool> can take a verdict. It keeps its owner.
    template <class... Taken>
    Callback(const Callback<Taken...>& other) {
        if (const auto call = other._call)
            _call = std::make_shared<Call>(
                call->By, [call](Args... args) { CallWithWhatItTakes(call->Function, std::forward<Args>(args)...); });
    }

    bool IsSet() const { return _call != nullptr; }  // any thread may ask this
    bool IsLive() const { return _call && (!_call->By || _call->By->IsLive()); }
    bool IsBy(const Owner& owner) const { return _call && _call->By && _call->By->IsBy(owner); }
    void operator()(Args... args) const {
        const auto call = _call;  // kept: the call may replace this callback
        if (!IsLive()) return;
        if (call->By) call->By->NoteAnswer();
        call->Function(std::forward<Args>(args)...);
    }

private:
    template <class...>
    friend class Callback;

    struct Call {
        Call(std::shared_ptr<Activity> by, std::function<void(Args...)> function)
            : By(std::move(by)), Function(std::move(function)) {}
        std::shared_ptr<Activity> By;
        std::function<void(Args...)> Function;
    };
    std::shared_ptr<const Call> _call;
};

}  // namespace Engine
