// Routines: functions that go on over several frames. They wait with co_await.
//
//     Routine Greeting::Play() {
//         co_await Seconds(0.5);
//         co_await Tween(0.3, [this](float shown) { _bubble->SetAlpha(shown); });
//         co_await Until([this] { return _tapped; });
//         Close();
//     }
//
// Take arguments by value: a reference is dangling after the first wait.
//
// A member routine ends with its object, whoever runs or awaits it. Only a function with co_await in it is a routine,
// so a member writes `co_await Tween(..., [this]...)`, never `return Tween(...)`: what that returns is bound to no
// object.
//
// A routine's locals end when it ends: inside the call that stops or replaces it, disables its owner or destroys its
// object. If that call comes from its own step, it runs on to its next co_await and ends there. Hence three bans:
//   - One that starts its own successor keeps no local, like a Temporarily, that the successor relies on.
//   - No step of a service's routine destroys that service. (A component stays in memory until the end of the frame.)
//   - A service's members are destroyed before its routines. Their locals may then reset a flag or a number, no more.
#pragma once
#include "engine/base/Ref.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

class Owner;
class Activity;

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        promise_type() = default;
        template <class Self, class... Rest>  // the compiler offers the object of a member routine
        requires std::is_convertible_v<Self&, const Owner&>
        explicit promise_type(Self&& self, Rest&&...) { BelongTo(self); }

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { Error = std::current_exception(); }
        void BelongTo(const Owner& object);
        bool HasLostItsObject() const { return IsMember && !Object; }

        Ref<Owner> Object;
        bool IsMember = false;
        Activity* Runs = nullptr;
        std::exception_ptr Error;
    };

    Routine() = default;  // nothing to do
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }
    explicit operator bool() const { return static_cast<bool>(_handle); }

    // co_await Other(): runs it to its end, or to the end of its object, then goes on.
    bool await_ready() const { return !_handle; }
    void await_suspend(Handle caller);
    void await_resume() const {
        if (_handle && _handle.promise().Error) std::rethrow_exception(_handle.promise().Error);
    }

private:
    friend class Activity;
    explicit Routine(Handle handle) : _handle(handle) {}
    Handle _handle;
};

// What a routine waits for. co_await answers true when the routine is being brought to its end at once.
class Wait {
public:
    enum class FirstTest { AtOnce, NextFrame, EndOfFrame };
    Wait(std::function<bool()> isOver, FirstTest firstTest) : _isOver(std::move(isOver)), _firstTest(firstTest) {}

    bool await_ready() const { return false; }
    bool await_suspend(Routine::Handle routine);
    bool await_resume() const;

private:
    friend class Activity;
    friend class Routines;
    std::function<bool()> _isOver;
    FirstTest _firstTest;
    Activity* _runs = nullptr;
};

Wait Until(std::function<bool()> condition);  // tested at once, then once a frame
Wait Frames(int count);                       // 0 or less doesn't wait
Wait Seconds(double seconds);                 // game time; costs at least one frame
Wait RealSeconds(double seconds);             // goes on while the game time stands still
Wait EndOfFrame();                            // until the next picture has been drawn

// Routines that are short to write.
Routine After(double seconds, std::function<void()> action);  // with 0: in the next frame
Routine AfterRealSeconds(double seconds, std::function<void()> action);
Routine AfterFrames(int frames, std::function<void()> action);
Routine Every(double seconds, std::function<void()> action);  // first after one step

// One thing that goes on in the name of an owner: a routine, a listener, or an answer that is still to come.
class Activity : public std::enable_shared_from_this<Activity> {
public:
    Activity(Ref<Owner> by, std::uint32_t stint) : _by(std::move(by)), _stint(stint) {}

    bool IsLive() const;
    bool IsRunning() const { return IsLive() && !_isAnswered; }
    bool IsBy(const Owner& owner) const;
    void NoteAnswer() { _isAnswered = true; }  // IsRunning is false from here on
    void Stop();
    void Start(Routine routine);
    void Finish();

private:
    friend class Owner;
    friend class Routine;
    friend class Routines;
    friend class Wait;
    void Enter(Routine& call);
    void GoOnIfReady();
    bool DropEndedCalls();
    void DropEndedCallsUnlessInStep();

    Ref<Owner> _by;
    std::uint32_t _stint;  // not 0: ends when the owner is disabled
    bool _isStopped = false, _isInStep = false, _isHurried = false, _isAnswered = false;
    bool _isHeldBack = false;  // its first step waits until the owner is enabled
    Routine _routine;
    std::vector<Routine*> _calls;  // the routine and those that it awaits, innermost last
    const Wait* _wait = nullptr;   // of the innermost one
    int _waitsSinceFrame = 0;
};

// Holds the latest of something that takes time. Starting another one in its place ends the former first.
class Latest {
public:
    bool IsSet() const { return _activity != nullptr; }                     // stays so after the end, until Stop
    bool IsRunning() const { return _activity && _activity->IsRunning(); }  // a question: until its first answer
    void Stop() { Replace(nullptr); }
    void Finish();  // to its end, now: waits don't wait and tweens jump to their last value
    void Replace(std::shared_ptr<Activity> activity);

private:
    std::shared_ptr<Activity> _activity;
};

// The routines that are running in a scene.
class Routines {
public:
    void Add(std::shared_ptr<Activity> activity) { _running.push_back(std::move(activity)); }
    void Step();
    void StepEndOfFrame();
    void ForgetEnded();

private:
    std::vector<std::shared_ptr<Activity>> _running;
};

// The captures of a lambda are gone after its first wait.
template <class T>
concept LambdaWithCaptures = std::is_class_v<T> && !std::is_copy_assignable_v<T> && requires {
    &T::operator();
};

}  // namespace Engine

template <class First, class... Rest>
struct std::coroutine_traits<Engine::Routine, First, Rest...> {
    static_assert(!Engine::LambdaWithCaptures<std::remove_cvref_t<First>>,
                  "a lambda with captures can't be a routine: write a member");
    using promise_type = Engine::Routine::promise_type;
};
