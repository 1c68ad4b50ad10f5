/*
 * Runs countdown timers against a clock of the test's own and checks the text shown, how often the
 * end callback runs and what callbacks may do to the timer. Set gives the timer a function that
 * reads _now, an end time and a callback that counts in _ends. Tick moves _now and the engine
 * separately, so the two can drift apart. _widget and _timer have to be filled before Set or Shown
 * is used.
 */
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestLocalization.h"

namespace Tessane {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class HookedTimer : public GenericTimerBehaviour {
public:
    // Has to be assigned before the timer is set: the first tick comes during Set, and calling an
    // empty std::function throws.
    std::function<void(std::int64_t)> Hook;

private:
    void OnTick(std::int64_t secondsLeft) override { Hook(secondsLeft); }
};
const Registered<HookedTimer> registered;

class CountdownTest : public FrameworkTest {
protected:
    void ShowTimer(const std::string& fields = "") {
        _widget = &Show(R"({"use": "Widgets/Countdown", "GenericTimerBehaviour": {)" + fields + "}}");
        _timer = _widget->Get<GenericTimerBehaviour>();
    }
    // onEnd is captured by copy, because the end may come long after Set has returned.
    void Set(
        std::int64_t seconds, std::function<void()> onEnd = [] {}) {
        _timer->SetTimer([this] { return _now; }, _now + seconds, _owner.Late([this, onEnd] {
            ++_ends;
            onEnd();
        }));
    }
    // _now moves first, so that the tick sees the new time. Tick(0) steps the engine while the
    // clock stands still.
    void Tick(std::int64_t secondsOnTheClock = 1) {
        _now += secondsOnTheClock;
        StepSeconds(1);
    }
    std::string Shown() const {
        const Ref<SceneObject> time = _widget->Find("Time");
        return time->IsActiveInHierarchy() ? time->Get<Label>()->Text() : "hidden";
    }

    TestLocalization _localization;
    Ref<SceneObject> _widget;
    Ref<GenericTimerBehaviour> _timer;
    std::int64_t _now = 1000;
    int _ends = 0;
};

TEST_F(CountdownTest, EachKindIsWrittenIntoLabelAndSetter) {
    const std::pair<std::string, std::string> cases[] = {
        {"Formatted", "1d 2h"}, {"Stopwatch", "26:03:04"}, {"StopwatchWithDays", "1d 2:03:04"}};
    for (const auto& [type, text] : cases) {
        _widget = &Show(R"({"Label": {}, "children": [{"name": "Time", "Label": {}, "TextSetter": {"_textFormat":
            "in {0}"}}], "name": "Timer", "GenericTimerBehaviour": {"_timerText": "Timer", "_timerTextSetter": "Time",
            "_timerType": ")" +
                        type + "\"}}");
        _timer = _widget->Get<GenericTimerBehaviour>();
        // 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds; without days the hours become
        // 24 + 2 = 26.
        Set(93784);
        EXPECT_EQ(_widget->Get<Label>()->Text(), text);
        EXPECT_EQ(Shown(), "in " + text);
        _timer->StopAndHideTimer();
        EXPECT_EQ(_widget->Get<Label>()->Text(), "");
        EXPECT_EQ(Shown(), "in ");
    }
}

TEST_F(CountdownTest, RunsToItsEndWhileGameTimeStandsStill) {
    Time::SetScale(0);
    ShowTimer();
    EXPECT_EQ(Shown(), "hidden");
    // The callback runs before the timer hides itself, so the last text is still there.
    Set(2, [&] { EXPECT_EQ(Shown(), "1s"); });
    EXPECT_EQ(Shown(), "2s");
    Tick();
    EXPECT_EQ(Shown(), "1s");
    Tick();
    EXPECT_EQ(Shown(), "hidden");
    Tick();
    EXPECT_EQ(_ends, 1);
}

TEST_F(CountdownTest, AnEndBetweenTwoTicksComesOnceWhetherTheElementIsOnOrOff) {
    for (const bool canBeNegative : {false, true}) {
        ShowTimer(canBeNegative ? R"("_canBeNegative": true)" : "");
        _ends = 0;
        Set(2);
        _widget->SetActive(false);
        Tick();
        // In the first round the end at 1002 falls between 1001 and 1003. The text 1s was written
        // while the element was off, and switching it on does not refresh it; the next tick calls
        // the end.
        _now += 2;
        _widget->SetActive(true);
        EXPECT_EQ(Shown(), "1s");
        Tick(0);
        EXPECT_EQ(_ends, 1);
        Tick();
        EXPECT_EQ(_ends, 1);
        EXPECT_EQ(Shown(), canBeNegative ? "-2s" : "hidden");
    }
}

TEST_F(CountdownTest, AnEndThatHasPassedIsCalledOnlyBelowZero) {
    ShowTimer();
    Set(1);
    // Replaces the running countdown, whose callback is dropped, and hides the timer without
    // calling its own.
    Set(0);
    Tick();
    EXPECT_EQ(Shown(), "hidden");
    EXPECT_EQ(_ends, 0);

    ShowTimer(R"("_canBeNegative": true)");
    // The end runs inside this Set, and the countdown it starts has to survive the rest of the
    // outer call.
    Set(-5, [&] { Set(2); });
    EXPECT_EQ(Shown(), "2s");
    EXPECT_EQ(_ends, 1);
}

TEST_F(CountdownTest, ItsEndMaySetItAgainOrDestroyIt) {
    ShowTimer();
    // The first end starts a new countdown, which the finished one must not hide. The second
    // destroys the timer in the middle of its own tick.
    Set(1, [&] { Set(2, [&] { _widget->Destroy(); }); });
    Tick();
    EXPECT_EQ(Shown(), "2s");
    Tick(2);
    Tick();
    EXPECT_EQ(_ends, 2);
    EXPECT_FALSE(_timer);
}

TEST_F(CountdownTest, AnEndThatThrowsStillHidesIt) {
    ShowTimer();
    Set(1, [] { throw std::runtime_error("no chest"); });
    Tick();
    EXPECT_EQ(Shown(), "hidden");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no chest")));
}

TEST_F(CountdownTest, MayBeSetBeforeItWakesEvenByItsOwnSwitch) {
    // The timer sits on the inactive object that Slot controls, so setting it wakes it through the
    // switch during Set, and waking must not lose the countdown.
    _widget = &Show(R"({"name": "Slot", "MultiSwitchGameObjectActive": {"_objects": ["Time"]}, "children": [
        {"name": "Time", "active": false, "Label": {},
         "GenericTimerBehaviour": {"_timerLabelMultiSwitch": "Slot", "_timerText": "Time"}}]})");
    _timer = _widget->Find("Time")->Get<GenericTimerBehaviour>();
    Set(1);
    EXPECT_EQ(Shown(), "1s");
    Tick();
    EXPECT_EQ(_ends, 1);
}

TEST_F(CountdownTest, TheHookComesFirstAndMayReplaceTheCountdown) {
    _widget = &Show(R"({"children": [{"name": "Time", "Label": {}}], "HookedTimer": {"_timerText": "Time"}})");
    _timer = _widget->Get<HookedTimer>();
    std::vector<std::int64_t> ticks;
    _widget->Get<HookedTimer>()->Hook = [&](std::int64_t left) {
        ticks.push_back(left);
        // Tick(3) goes two seconds past the end, but the hook receives 0, not -2. Setting 5 here
        // reports 5 at once and discards the old end, so _ends stays 0.
        if (left == 0) Set(5);
    };
    Set(1);
    Tick(3);
    Tick();
    EXPECT_THAT(ticks, ElementsAre(1, 0, 5, 4));
    EXPECT_EQ(Shown(), "4s");
    EXPECT_EQ(_ends, 0);
}

TEST_F(CountdownTest, TheEleventhSetOfAFrameIsRefused) {
    ShowTimer();
    // Ten sets are accepted in one frame; 11 and 12 are reported and change nothing. A new frame
    // starts the count afresh.
    for (int seconds = 1; seconds <= 12; ++seconds) Set(seconds);
    EXPECT_EQ(_timer->GetSecondsLeft(), 10);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("GenericTimerBehaviour set 11 on same frame, is it a bug?"),
                                        HasSubstr("set 12")));
    Step();
    Set(30);
    EXPECT_EQ(Shown(), "30s");
}

}  // namespace

}  // namespace Tessane
