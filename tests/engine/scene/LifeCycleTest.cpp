#include "engine/content/Registered.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

using testing::ElementsAre;

std::string story;  // what the components below were told, in order

struct Noise {
    int Loudness = 0;
};

class Teller : public Component {
public:
    std::string Says = Field("_says", "x");
    Event<int> Told;
    Latest Question;
    std::function<void()> WhenEnabled, WhenUpdated, WhenDisabled;

    void Tell(int number) { story += Says + std::to_string(number) + " "; }
    void Hear(const Noise& noise) { Tell(noise.Loudness); }
    bool Follow(Teller& other) { return Listen(other.Told, &Teller::Tell); }
    void Leave(Teller& other) { StopListening(other.Told, &Teller::Tell); }
    Callback<int> AskOnlyThis() { return Late(Question, &Teller::Tell); }
    Callback<int> AskForNow() { return LateUntilDisabled(&Teller::Tell); }
    void CountForNow() { RunUntilDisabled(Count()); }
    Callback<int> Ask() { return Late(&Teller::Tell); }

protected:
    void OnWake() override { Note("wake"); }
    void OnEnable() override {
        Note("enable");
        Listen<Noise>(&Teller::Hear);
        Run(Every(1, [this] { Note("tick"); }));
        if (WhenEnabled) WhenEnabled();
    }
    void OnStart() override { Note("start"); }
    void OnUpdate() override {
        if (WhenUpdated) WhenUpdated();
    }
    void OnDisable() override {
        Note("disable");
        if (WhenDisabled) WhenDisabled();
    }
    void OnDestroy() override { Note("destroy"); }

private:
    Routine Count() {
        for (int number = 1;; ++number) {
            Tell(number);
            co_await Frames(1);
        }
    }
    void Note(const char* notice) { story += Says + "." + notice + " "; }
};

const Registered<Teller> registered;

class LifeCycleTest : public EngineTest {
protected:
    LifeCycleTest() { story.clear(); }
    static std::string Story() { return std::exchange(story, ""); }
    static void Shout(int loudness) {
        const Noise noise{loudness};
        Scene::Current().TellListeners(typeid(Noise), &noise);
    }

    const Ref<SceneObject> _top = Instantiate(Template::Parse("test", R"({
        "name": "Top", "Teller": { "_says": "a" }, "children": [
            { "name": "Child", "Teller": { "_says": "b" } },
            { "name": "Off", "active": false, "Teller": { "_says": "c" } } ] })"),
                                              Root());
    const Ref<Teller> _a = _top->Get<Teller>(), _b = _top->Find("Child")->Get<Teller>(),
                      _c = _top->Find("Off")->Get<Teller>();
};

TEST_F(LifeCycleTest, FollowsTheHierarchy) {
    _b->Tell(1);
    Step();
    EXPECT_EQ(Story(), "b1 ");

    EXPECT_TRUE(_top->SetActive(true));
    EXPECT_FALSE(_top->SetActive(true));
    EXPECT_EQ(Story(), "a.wake a.enable b.wake b.enable ");
    StepSeconds(1);
    EXPECT_EQ(Story(), "a.start b.start a.tick b.tick ");

    _top->SetActive(false);
    Shout(2);
    StepSeconds(2);
    _top->SetActive(true);
    Shout(3);
    Step();
    EXPECT_EQ(Story(), "a.disable b.disable a.enable b.enable a3 b3 ");

    _b->DestroyComponent();
    EXPECT_FALSE(_b);
    EXPECT_FALSE(_top->Find("Child")->Get<Teller>());
    _top->Destroy();
    EXPECT_EQ(Story(), "b.disable b.destroy a.disable a.destroy ");
    EXPECT_FALSE(_top || _a || _c);
    EXPECT_TRUE(Root().Children().empty());

    _a->Tell(4);  // goes to a blank object
    _top->SetActive(true);
    _top->Destroy();
    StepSeconds(2);
    EXPECT_EQ(Story(), "x4 ");
}

TEST_F(LifeCycleTest, AllBelowAnObjectReadAsItDoesFromTheFirstNoticeOn) {
    _a->WhenEnabled = _a->WhenDisabled = [this] {
        for (const auto& below : {_b, _c}) below->Tell(below->Object().IsActiveInHierarchy());
    };
    _top->SetActive(true);
    _top->SetActive(false);
    EXPECT_EQ(Story(), "a.wake a.enable b1 c0 b.wake b.enable a.disable b0 c0 b.disable ");
}

TEST_F(LifeCycleTest, WhatIsBegunUntilDisabledWaitsForEnablingAndEndsWithDisabling) {
    _c->CountForNow();
    _c->SetEnabled(true);
    _top->SetActive(true);
    Step();
    EXPECT_THAT(Story(), testing::Not(testing::HasSubstr("c1")));
    _c->Object().SetActive(true);
    EXPECT_EQ(Story(), "c.wake c.enable c1 ");

    _b->CountForNow();
    const auto answer = _b->AskForNow();
    answer(7);
    Step();
    EXPECT_EQ(Story(), "b1 b7 c.start c2 b2 ");

    _top->SetActive(false);
    _top->SetActive(true);
    Story();
    answer(8);
    Step();
    EXPECT_EQ(Story(), "");
}

TEST_F(LifeCycleTest, AllChildrenAreDestroyedThoughOneTakesAnotherAlong) {
    _c->Object().SetActive(true);
    _top->SetActive(true);
    _top->AddChild("Last");
    Story();
    _b->WhenDisabled = [this] { _c->Object().Destroy(); };
    _top->DestroyChildren();
    EXPECT_EQ(Story(), "b.disable c.disable c.destroy b.destroy ");
    EXPECT_TRUE(_a && _top->Children().empty());
}

TEST_F(LifeCycleTest, WhatIsMovedBelowAMissingObjectIsDestroyedWithIt) {
    _top->SetActive(true);
    Story();
    _top->SetParent(*Ref<SceneObject>());
    Step();
    EXPECT_EQ(Story(), "a.disable b.disable a.destroy b.destroy ");
    EXPECT_FALSE(_top || _b);
}

TEST_F(LifeCycleTest, AComponentMayDestroyItsOwnScreenFromAnyNotice) {
    _top->SetActive(true);
    Step();
    Story();
    _b->WhenDisabled = [top = _top.Get()] { top->Destroy(); };
    _b->WhenUpdated = [b = _b.Get()] {
        b->Object().Destroy();
        b->Tell(1);  // its memory is still there
    };
    StepFrames(2);
    EXPECT_EQ(Story(), "b.disable a.disable a.destroy b.destroy b1 ");
    EXPECT_TRUE(Root().Children().empty());
}

TEST_F(LifeCycleTest, AnExceptionIsLoggedWithItsPlaceAndTheOthersGoOn) {
    _top->SetActive(true);
    _c->Object().SetActive(true);
    _b->WhenUpdated = [] { throw std::runtime_error("broken"); };
    _c->WhenUpdated = [this] { _c->Tell(1); };
    Step();
    EXPECT_THAT(Story(), testing::EndsWith("c1 "));
    EXPECT_THAT(Problems(), ElementsAre("std::runtime_error: broken [Top.Child]"));
}

TEST_F(LifeCycleTest, AMemberListensOnceAndARaiseWorksOnACopy) {
    _owner.Listen(_a->Told, [this] {
        _b->Leave(*_a);
        _c->Follow(*_a);
    });
    EXPECT_TRUE(_b->Follow(*_a));
    EXPECT_FALSE(_b->Follow(*_a));
    _a->Told(1);
    _a->Told(2);
    _c->Object().Destroy();
    EXPECT_TRUE(_b->Follow(*_a));
    _a->Told(3);
    EXPECT_EQ(Story(), "b1 c2 b3 ");
}

TEST_F(LifeCycleTest, OnlyTheLatestAnswerComesAndNoneAfterTheOwnersEnd) {
    const auto old = _b->AskOnlyThis(), latest = _b->AskOnlyThis();
    const Callback<short> any = _b->Ask();  // one for other arguments has the same owner
    old(1), any(2);
    EXPECT_TRUE(_b->Question.IsRunning());
    latest(3);
    EXPECT_FALSE(_b->Question.IsRunning());
    latest(3);  // as when a better file follows
    _top->Destroy();
    latest(4), any(5);
    EXPECT_FALSE(any.IsLive());
    EXPECT_EQ(Story(), "b2 b3 b3 ");
}

TEST_F(LifeCycleTest, AnAnswerTravelsWithoutACopy) {  // it may be a download of megabytes
    std::string answer(100, 'a');
    const char *const sent = answer.data(), *received = nullptr;
    const Callback<std::string> take = _owner.Late([&](const std::string& text) { received = text.data(); });
    take(std::move(answer));
    EXPECT_EQ(received, sent);
}

TEST_F(LifeCycleTest, TheSceneWakesFromTheTopWithEverythingInPlace) {
    Scene::Current().Load(Template::Parse("test", R"({ "name": "Scene", "children": [
        { "name": "First", "Teller": { "_says": "f" }, "children": [ { "name": "Below", "Teller": { "_says": "g" } } ] },
        { "name": "Second", "Teller": { "_says": "s" } } ] })"));
    EXPECT_EQ(Story(), "f.wake f.enable g.wake g.enable s.wake s.enable ");
    EXPECT_EQ(Root().Find("Below")->Path(), "First.Below");
    EXPECT_EQ(Scene::Current().FindFirst<Teller>(), _a);
    EXPECT_EQ(_top->GetAll<Teller>(), (std::vector{_a, _b, _c}));
    EXPECT_EQ(_b->Object().AddChild("Leaf").GetAbove<Teller>(), _b);
}

}  // namespace
}  // namespace Engine
