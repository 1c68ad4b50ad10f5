#include "engine/motion/Tween.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class RoutineTest : public EngineTest {};

Routine NoteEndOf(Wait wait, int* frame) {
    co_await wait;
    *frame = Time::Frame();
}

// Acts once, in the update of the next frame: before that frame's routines.
class Starter : public Component {
public:
    std::function<void()> Action;

protected:
    void OnUpdate() override {
        if (const auto action = std::exchange(Action, nullptr)) action();
    }
};

class Counter : public Component {
public:
    int Count = 0;
    Routine CountFrames() {
        for (;; ++Count) co_await Frames(1);
    }
};

// Notes when its routine's locals are made and when they end.
template <class Base>
class Worker : public Base {
public:
    bool IsBusy = false;
    Latest Working;

    Routine Work(std::string* story) {
        const Temporarily busy(IsBusy, true);
        *story += "begun ";
        const std::shared_ptr<void> end(nullptr, [story](void*) { *story += "ended "; });
        co_await Tween(1, [this](float share) { _done = share; });
    }
    using Base::Run;

private:
    float _done = 0;
};

class Widget : public Worker<Component> {
public:
    Routine GiveUp(std::string* story) {
        const std::shared_ptr<void> end(nullptr, [story](void*) { *story += "ended "; });
        Working.Stop();
        *story += "stopped itself ";
        co_await Frames(1);
    }
    using Component::RunUntilDisabled;
};

TEST_F(RoutineTest, WaitsEndInTheirFrameAtEachTimeScale) {
    constexpr int Never = -1;
    const struct {
        const char* Name;
        Wait (*Make)();
        int FramesAtScale1, FramesAtScale0;
    } cases[] = {
        {"no frames", [] { return Frames(0); }, 0, 0},
        {"three frames", [] { return Frames(3); }, 3, 3},
        {"no seconds", [] { return Seconds(0); }, 1, 1},
        {"a game second", [] { return Seconds(1); }, 60, Never},
        {"a real second", [] { return RealSeconds(1); }, 60, 60},
        {"what holds already", [] { return Until([] { return true; }); }, 0, 0},
        {"the end of the frame", [] { return EndOfFrame(); }, 0, 0},
    };
    Starter& starter = Root().AddChild("Starter").Add<Starter>();
    for (const auto& c : cases)
        for (const int scale : {1, 0}) {
            Time::SetScale(scale);
            const int start = Time::Frame() + 1;
            int end = start + Never;
            Latest running;
            starter.Action = [&] { _owner.Run(running, NoteEndOf(c.Make(), &end)); };
            StepFrames(70);
            running.Stop();
            EXPECT_EQ(end - start, scale ? c.FramesAtScale1 : c.FramesAtScale0) << c.Name << " at scale " << scale;
        }
}

TEST_F(RoutineTest, AConditionIsTestedAtOnceAndThenOnceAFrame) {
    int tests = 0, end = 0;
    Root().AddChild("Starter").Add<Starter>().Action = [&] {
        _owner.Run(NoteEndOf(Until([&] { return ++tests == 3; }), &end));
    };
    StepFrames(5);
    EXPECT_EQ(tests, 3);
    EXPECT_EQ(end, 3);
}

Routine AwaitThenNote(Routine inner, std::string* story) {
    co_await inner;
    *story += "after ";
}

TEST_F(RoutineTest, OneThatAwaitsAMemberGoesOnWhenItsObjectIsGone) {
    Counter& counter = Root().AddChild("Counter").Add<Counter>();
    std::string story;
    _owner.Run(AwaitThenNote(counter.CountFrames(), &story));
    StepFrames(3);
    EXPECT_EQ(counter.Count, 3);
    counter.Object().Destroy();
    StepFrames(2);
    EXPECT_EQ(story, "after ");
}

TEST_F(RoutineTest, LocalsEndInsideTheCallThatEndsTheRoutine) {
    static std::string story;
    const struct {
        const char* Name;
        void (*End)(Widget&);
        const char* Story;
    } cases[] = {
        {"stopped", [](Widget& widget) { widget.Working.Stop(); }, "begun ended "},
        {"replaced", [](Widget& widget) { widget.Run(widget.Working, widget.Work(&story)); }, "begun ended begun "},
        {"disabled", [](Widget& widget) { widget.Object().SetActive(false); }, "begun ended "},
        {"destroyed", [](Widget& widget) { widget.Object().Destroy(); }, "begun ended "},
    };
    for (const auto& c : cases) {
        story.clear();
        const Ref<Widget> widget = &Root().AddChild("Widget").Add<Widget>();
        widget->RunUntilDisabled(widget->Working, widget->Work(&story));
        c.End(*widget);
        EXPECT_EQ(story, c.Story) << c.Name;
        StepSeconds(2);
        EXPECT_FALSE(widget->IsBusy) << c.Name;
    }

    story.clear();
    Widget& widget = Root().AddChild("Widget").Add<Widget>();
    widget.Run(widget.Working, widget.GiveUp(&story));
    EXPECT_EQ(story, "stopped itself ended ");
}

// The sanitizer sees a local or a tween that outlives the memory of its object.
TEST_F(RoutineTest, AMemberEndsBeforeItsObjectIsFreedWhoeverRunsIt) {
    std::string story;
    auto service = std::make_unique<Worker<Owner>>();
    service->Run(service->Work(&story));
    _owner.Run(AwaitThenNote(service->Work(&story), &story));
    service.reset();
    EXPECT_EQ(story, "begun begun ended ended ");
    Step();
    EXPECT_EQ(std::exchange(story, ""), "begun begun ended ended after ");

    Widget& widget = Root().AddChild("Widget").Add<Widget>();
    _owner.Run(AwaitThenNote(widget.Work(&story), &story));
    widget.DestroyComponent();
    EXPECT_EQ(story, "begun ended ");
    StepFrames(2);
    EXPECT_EQ(std::exchange(story, ""), "begun ended after ");

    _owner.Run(AwaitThenNote(Ref<Widget>()->Work(&story), &story));
    StepFrames(2);
    EXPECT_EQ(story, "begun ended after ") << "a missing part";
}

TEST_F(RoutineTest, OneThatStopsItselfGoesNoFurther) {
    std::string story;
    Latest running;
    _owner.Run(running, AwaitThenNote(AfterFrames(1, [&] { running.Stop(); }), &story));
    StepFrames(3);
    EXPECT_EQ(story, "");
    EXPECT_FALSE(running.IsSet());
}

TEST_F(RoutineTest, FinishRunsToTheEndAtOnceAndTheHandleStaysSet) {
    std::string story;
    Latest running;
    _owner.Run(running, AwaitThenNote(After(5, [&] { story += "due "; }), &story));
    running.Finish();
    EXPECT_EQ(story, "due after ");
    Step();
    EXPECT_TRUE(running.IsSet());
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(RoutineTest, AnExceptionEndsItAndIsLogged) {
    std::string story;
    int end = 0;
    _owner.Run(AwaitThenNote(AfterFrames(1, [] { throw std::runtime_error("in a step"); }), &story));
    _owner.Run(
        NoteEndOf(Until([] { return Time::Frame() > 0 ? throw std::runtime_error("in a condition") : false; }), &end));
    _owner.Run(AfterFrames(1, [&] { story += "other "; }));
    StepFrames(3);
    EXPECT_EQ(story, "other ");
    EXPECT_THAT(Problems(), ElementsAre("std::runtime_error: in a step", "std::runtime_error: in a condition"));
}

}  // namespace
}  // namespace Engine
