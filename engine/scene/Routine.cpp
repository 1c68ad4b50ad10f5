/*
 * Carries routines from one co_await to the next. An Activity keeps the chain of awaited routines
 * in _calls and resumes the innermost; a Wait parks it by setting _wait, and Routines tests the
 * parked ones once per frame. Ending is never immediate inside a step: _isInStep defers it until
 * the coroutine has suspended, since the frame of a running coroutine must not be destroyed.
 */
#include "engine/scene/Routine.h"

#include "engine/base/Console.h"
#include "engine/scene/Owner.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace Engine {

namespace {

// The end is fixed when the wait is made, not when it is awaited. Time::Slack lets it be over
// slightly early.
Wait SecondsOn(Clock clock, double seconds) {
    return {[clock, end = Time::Now(clock) + seconds - Time::Slack] { return Time::Now(clock) >= end; },
            Wait::FirstTest::NextFrame};
}

}  // namespace

void Routine::promise_type::BelongTo(const Owner& object) {
    Object = const_cast<Owner*>(&object);
    IsMember = true;
}

void Routine::await_suspend(Handle caller) { caller.promise().Runs->Enter(*this); }

// Returning false goes on without suspending: Frames(0) is over at once. A routine that has ended
// in this very step must suspend instead, so that its frame can be destroyed, and its condition is
// not called.
bool Wait::await_suspend(Routine::Handle routine) {
    _runs = routine.promise().Runs;
    if (_firstTest == FirstTest::AtOnce && _runs->IsLive() && _isOver()) return false;
    _runs->_wait = this;
    _runs->_waitsSinceFrame = Time::Frame();
    return true;
}

bool Wait::await_resume() const { return _runs->_isHurried; }

Wait Until(std::function<bool()> condition) { return {std::move(condition), Wait::FirstTest::AtOnce}; }
Wait Frames(int count) {
    return Until([end = Time::Frame() + count] { return Time::Frame() >= end; });
}
Wait Seconds(double seconds) { return SecondsOn(Clock::Game, seconds); }
Wait RealSeconds(double seconds) { return SecondsOn(Clock::Real, seconds); }
Wait EndOfFrame() {
    return {[] { return true; }, Wait::FirstTest::EndOfFrame};
}

Routine After(double seconds, std::function<void()> action) {
    co_await Seconds(seconds);
    action();
}

Routine AfterRealSeconds(double seconds, std::function<void()> action) {
    co_await RealSeconds(seconds);
    action();
}

Routine AfterFrames(int frames, std::function<void()> action) {
    co_await Frames(frames);
    action();
}

Routine Every(double seconds, std::function<void()> action) {
    for (;;) {
        const bool isHurried = co_await Seconds(seconds);
        // When finished early it leaves without another call, whereas After still performs its
        // action.
        if (isHurried) co_return;
        action();
    }
}

bool Activity::IsLive() const {
    const Owner* owner = _by.Get();
    return !_isStopped && owner && (_stint == 0 || _stint == owner->_stint);
}

bool Activity::IsBy(const Owner& owner) const { return _by.Get() == &owner; }

void Activity::Stop() {
    _isStopped = true;
    DropEndedCallsUnlessInStep();
}

void Activity::Start(Routine routine) {
    _routine = std::move(routine);
    // Nothing to run counts as ended, so a Latest that holds it isn't running.
    if (!_routine) return Stop();
    if (_by) _by->Watch(*this);
    Enter(_routine);
    GoOnIfReady();
}

void Activity::Enter(Routine& call) {
    Routine::promise_type& promise = call._handle.promise();
    promise.Runs = this;
    _calls.push_back(&call);
    // The object of an awaited member must know this activity too, or its end would not reach the
    // frame.
    if (promise.Object && promise.Object != _by) promise.Object->Watch(*this);
}

// Destroys the frames of routines that have ended, the innermost first. A routine whose object is gone counts as over:
// the one that awaits it goes on. False when no routine is left.
bool Activity::DropEndedCalls() {
    const auto isLost = [](const Routine* call) { return call->_handle.promise().HasLostItsObject(); };
    // With calls A, B, C and B's object gone, C goes first, then B, and A goes on. When the
    // activity itself is no longer live, all go.
    while (!_calls.empty() && (!IsLive() || std::ranges::any_of(_calls, isLost))) {
        _wait = nullptr;
        // Moving the handle out leaves the caller's Routine empty, so its await_resume finds no
        // error to throw.
        const Routine ended = std::move(*_calls.back());
        _calls.pop_back();
    }
    if (_calls.empty()) _isStopped = true;
    return !_calls.empty();
}

void Activity::DropEndedCallsUnlessInStep() {
    if (_isInStep || !_routine) return;
    const Temporarily inStep(_isInStep, true);  // the destructors of locals may do whatever a step may
    DropEndedCalls();
}

// Runs up to the next wait, into awaited routines and back out of them.
void Activity::GoOnIfReady() {
    if (_isInStep || (_isHeldBack && !_isHurried)) return;
    const Temporarily inStep(_isInStep, true);
    try {
        if (DropEndedCalls() && _wait && (_isHurried || _wait->_isOver())) _wait = nullptr;
        // Without a wait, the last resume either entered another routine or finished one, so the
        // innermost is due again.
        while (DropEndedCalls() && !_wait) {
            const Routine::Handle call = _calls.back()->_handle;
            call.resume();
            // Only the pointer goes here. The frame still belongs to the caller's Routine, which
            // reads Error from it.
            if (call.done()) _calls.pop_back();
        }
        // Destroys the outermost frame and throws its error, if any, into the catch below.
        if (_calls.empty()) std::exchange(_routine, {}).await_resume();
    } catch (...) {
        _isStopped = true;
        DropEndedCalls();
        Console::Exception(std::current_exception(), _by ? _by->Describe() : "");
    }
}

void Activity::Finish() {
    // A routine can't finish itself from within its own step.
    if (_isInStep) return;
    _isHurried = true;
    constexpr int MostSteps = 10000;  // some never end by themselves
    for (int steps = 0; steps < MostSteps && IsLive(); ++steps) GoOnIfReady();
    Stop();
}

void Latest::Replace(std::shared_ptr<Activity> activity) {
    // The handle holds the new activity before the former stops, so destructors of the former's
    // locals already find it there.
    if (const auto former = std::exchange(_activity, std::move(activity))) former->Stop();
}

void Latest::Finish() {
    if (const auto activity = _activity) activity->Finish();
}

void Routines::Step() {
    const int frame = Time::Frame();
    for (std::size_t i = 0; i < _running.size(); ++i) {  // by index: routines start others
        Activity& activity = *_running[i];
        // What began to wait in this frame is not tested again in it. A Seconds(0) from an update
        // in frame 7 goes on in frame 8.
        if (!activity.IsLive() || activity._waitsSinceFrame == frame) continue;
        if (!activity._wait || activity._wait->_firstTest != Wait::FirstTest::EndOfFrame) activity.GoOnIfReady();
    }
}

void Routines::StepEndOfFrame() {
    std::vector<Activity*> waiting;  // listed first: who waits again, waits for the next picture
    for (const auto& activity : _running)
        if (activity->IsLive() && activity->_wait && activity->_wait->_firstTest == Wait::FirstTest::EndOfFrame)
            waiting.push_back(activity.get());
    for (Activity* activity : waiting) activity->GoOnIfReady();
}

void Routines::ForgetEnded() {
    std::erase_if(_running, [](const auto& activity) { return !activity->IsLive(); });
}

}  // namespace Engine
