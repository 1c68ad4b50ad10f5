#include "engine/scene/Routine.h"

#include "engine/base/Console.h"
#include "engine/scene/Owner.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace Engine {

namespace {

Wait SecondsOn(Clock clock, double seconds) {
    return {[clock, end = Time::Now(clock) + seconds - Time::Slack] { return Time::Now(clock) >= end; },
            Wait::FirstTest::NextFrame};
}

}  // namespace

void Routine::await_suspend(Handle caller) {
    _handle.promise().Runs = caller.promise().Runs;
    caller.promise().Runs->_calls.push_back(_handle);
}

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
        if (isHurried) co_return;
        action();
    }
}

bool Activity::IsLive() const {
    const Owner* owner = _by.Get();
    return !_isStopped && owner && (_stint == 0 || _stint == owner->_stint);
}

bool Activity::IsBy(const Owner& owner) const { return _by.Get() == &owner; }

void Activity::Start(Routine routine) {
    _routine = std::move(routine);
    if (!_routine) return Stop();
    _routine._handle.promise().Runs = this;
    _calls = {_routine._handle};
    GoOnIfReady();
}

// A routine whose object is gone counts as over: the one that awaits it goes on. False when none is left.
bool Activity::DropLostCalls() {
    const auto lost = std::ranges::find_if(_calls, [](auto call) { return call.promise().HasLostItsObject(); });
    if (lost != _calls.end()) _wait = nullptr;
    _calls.erase(lost, _calls.end());
    if (_calls.empty()) Stop();
    return IsLive();
}

// Runs up to the next wait, into awaited routines and back out of them.
void Activity::GoOnIfReady() {
    if (_isInStep || !DropLostCalls()) return;
    const Temporarily inStep(_isInStep, true);
    const Owner* owner = _by.Get();
    try {
        if (_wait && !_isHurried && !_wait->_isOver()) return;
        for (_wait = nullptr; !_wait && DropLostCalls();) {
            _calls.back().resume();
            if (_calls.back().done()) _calls.pop_back();
        }
        _routine.await_resume();
    } catch (...) {
        Stop();
        Console::Exception(std::current_exception(), _by ? owner->Describe() : "");
    }
}

void Activity::Finish() {
    if (_isInStep) return;
    _isHurried = true;
    constexpr int MostSteps = 10000;  // some never end by themselves
    for (int steps = 0; steps < MostSteps && IsLive(); ++steps) GoOnIfReady();
    Stop();
}

void Latest::Replace(std::shared_ptr<Activity> activity) {
    if (const auto former = std::exchange(_activity, std::move(activity))) former->Stop();
}

void Latest::Finish() {
    if (const auto activity = _activity) activity->Finish();
}

void Routines::Step() {
    const int frame = Time::Frame();
    for (std::size_t i = 0; i < _running.size(); ++i) {  // by index: routines start others
        Activity& activity = *_running[i];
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

void Routines::DropEnded() {
    std::vector<Routine> ended;  // freed after the list is in order: what they hold may start others as it goes
    std::erase_if(_running, [&](const auto& activity) {
        if (activity->IsLive()) return false;
        activity->Stop();
        activity->_calls.clear();
        activity->_wait = nullptr;
        ended.push_back(std::move(activity->_routine));
        return true;
    });
}

}  // namespace Engine
