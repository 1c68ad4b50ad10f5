/*
 * Runs a real TutorialManager on a small screen and checks what it tells, blocks, marks and logs.
 * Step and tutorial actions append short texts to one record, which the tests compare with the
 * expected order. A test adds steps to the prepared tutorial and then calls Start, which hands
 * that tutorial over and prepares an empty one, so a step added later belongs to the next
 * tutorial. A step without a hold ends at once, while a held one goes on after a release or a tap
 * on its tag.
 */
#include "engine/canvas/Canvas.h"
#include "engine/input/Button.h"
#include "engine/scene/Time.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/tutorial/TutorialTag.h"
#include "tests/framework/ui/tutorial/SampleTutorial.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Cover keeps taps from the buttons while Blocker is in its blocking state. Play has no Canvas of
// its own and Row has one with order 2, which gives two cases for lifting a button and putting it
// back.
constexpr std::string_view Screen = R"({
  "SampleTutorialManager": { "_blocker": "Blocker", "_markers": ["Marker"] },
  "children": [
    { "name": "Play", "use": "Widgets/Button", "position": [0, 100], "TessaneButton": { "_onClick": "Play.OnClick" },
      "SampleTutorialTag": { "_tag": "play", "_updateMarkerOnUpdate": true,
                             "_canvasData": { "OverrideSorting": true, "SortingOrder": 5 } } },
    { "name": "Row", "use": "Widgets/Button", "active": false, "position": [0, -100], "rotation": 10,
      "TessaneButton": { "_onClick": "Row.OnClick" }, "Canvas": { "_sortingOrder": 2 },
      "SampleTutorialTag": { "_tag": "row", "_registerOnEnable": false,
                             "_canvasData": { "OverrideSorting": true, "SortingLayerName": "UI" } } },
    { "name": "Neighbour", "use": "Widgets/Button" },
    { "name": "Blocker", "TutorialBlocker": { "_switch": "Blocker", "_darkSwitch": "Dark" },
      "MultiSwitchGameObjectActive": { "_objects": ["Open", "Cover"] },
      "children": [ { "name": "Dark", "MultiSwitchGameObjectActive": {} }, { "name": "Open" }, { "name": "Cover", "active": false, "size": [640, 1136], "TessaneImage": {} } ] },
    { "name": "Marker", "active": false, "SampleTutorialMarker": {} } ] })";

class TutorialTest : public FrameworkTest {
protected:
    TutorialTest() { Step(); }

    // Its actions tell "<name" and "name>", then do what is given.
    TutorialStep& AddStep(std::string name, std::function<void()> onStart = {}, std::function<void()> onFinish = {}) {
        TutorialStep& step = _tutorial->AddStep();
        step.Name = name;
        step.BlockInput = true;
        step.OnStart = Telling("<" + name, onStart);
        step.OnFinish = Telling(name + ">", onFinish);
        return step;
    }
    TutorialStep& AddTaggedStep(std::string tag) {
        TutorialStep& step = AddStep(tag, _hold);
        step.Tag = tag;
        step.ShowMarker = true;
        return step;
    }
    std::function<void()> Telling(std::string text, std::function<void()> action = {}) {
        return [=, this] {
            if (action) action();
            _told.push_back(text);  // afterwards: the action may have ended the tutorial that owns this lambda
        };
    }
    std::vector<std::string> Told() { return std::exchange(_told, {}); }
    // The exchange happens before StartTutorial runs, so an action inside it can already add steps
    // to the fresh tutorial and start that.
    bool Start() { return _manager->StartTutorial(std::exchange(_tutorial, std::make_shared<SampleTutorial>())); }
    bool IsBlocked() { return _screen.Find("Cover")->IsActive(); }

    SceneObject& _screen = Show(Screen);
    SceneObject &_play = *_screen.Find("Play"), &_row = *_screen.Find("Row"), &_marker = *_screen.Find("Marker");
    const Ref<TutorialManager> _manager = _screen.Get<TutorialManager>();
    std::shared_ptr<SampleTutorial> _tutorial = std::make_shared<SampleTutorial>();
    const std::function<void()> _hold = [this] { _manager->SetShouldWait(true); };
    const std::function<void()> _release = [this] { _manager->SetShouldWait(false); };
    const std::function<void()> _stop = [this] { _manager->SaveAndStopTutorial("test"); };
    std::vector<std::string> _told;
};

TEST_F(TutorialTest, StepsWithoutAHoldRunThroughInOneCall) {
    for (const char* name : {"skipped", "a", "b"}) AddStep(name);
    _tutorial->FirstStep = 1;
    _tutorial->WhenStarted = Telling("start", [this] { EXPECT_TRUE(IsBlocked()); });
    _tutorial->WhenFinished = Telling("finish");
    _owner.Listen<TutorialStepChangedDataSet>(Telling("event"));
    TakeLog();

    EXPECT_TRUE(_manager->StartTutorial(_tutorial, Telling("caller")));
    EXPECT_THAT(TakeLog(), ElementsAre("Playing tutorial step index: 1, tutorial type: Sample",
                                       "Playing tutorial step index: 2, tutorial type: Sample",
                                       "Tutorial completed, tutorial type Sample"));
    Step();
    // Two steps ran and two events were heard, both after finish, so listeners hear them later
    // than the steps that caused them.
    EXPECT_THAT(Told(), ElementsAre("caller", "start", "<a", "a>", "<b", "b>", "finish", "event", "event"));
    EXPECT_FALSE(IsAnyTutorialActive() || IsBlocked());

    // Index 99 lies beyond the three steps: no step runs, yet the tutorial still starts and
    // finishes.
    _tutorial->FirstStep = 99;
    EXPECT_TRUE(Start());
    EXPECT_THAT(Told(), ElementsAre("start", "finish"));
}

TEST_F(TutorialTest, AStopDuringAStopDoesNothing) {
    AddStep("a");
    // Finishing calls stop again. Were that second stop carried out, it would finish the tutorial
    // once more and finish would be told repeatedly.
    _tutorial->WhenFinished = Telling("finish", _stop);
    Start();
    EXPECT_THAT(Told(), ElementsAre("<a", "a>", "finish"));
    EXPECT_FALSE(IsAnyTutorialActive());
}

TEST_F(TutorialTest, RefusesNoneACompletedOneAndASecondOne) {
    EXPECT_FALSE(_manager->StartTutorial(nullptr));
    // The flag goes away with the refused tutorial, since Start replaces it even when the manager
    // refuses; step a is added to a fresh one.
    _tutorial->Completed = true;
    EXPECT_FALSE(Start());
    EXPECT_FALSE(IsBlocked());
    AddStep("a", _hold);
    EXPECT_TRUE(Start());
    AddStep("b");
    EXPECT_FALSE(Start());
    EXPECT_THAT(Told(), ElementsAre("<a"));
}

TEST_F(TutorialTest, HoldsInAStepAndBetweenTwoAndTellsWhereItIs) {
    // The first release ends a, whose finishing action holds again; the manager then waits between
    // the steps with input still blocked. The second release begins b.
    AddStep("a", _hold, _hold);
    TutorialStep& second = AddStep("b", _hold);
    second.BlockInput = false;
    second.ReturnToStep = 0;
    second.SaveOnEndpoint = "guild/join";
    Start();
    EXPECT_THAT(Told(), ElementsAre("<a"));
    _release();
    EXPECT_THAT(Told(), ElementsAre("a>"));
    EXPECT_TRUE(IsBlocked());
    _release();
    EXPECT_THAT(Told(), ElementsAre("<b"));
    EXPECT_FALSE(IsBlocked());
    EXPECT_THAT(Core().GetService<ITutorialState>()->Progress(),
                testing::Optional(testing::FieldsAre(15, 1, 2, "b", 0, "guild/join")));

    _screen.Destroy();
    EXPECT_FALSE(IsAnyTutorialActive() || Core().HasService<TutorialManager>());
}

TEST_F(TutorialTest, AReleaseBeforeTheFirstStepSkipsItAndOneInsideAnActionSkipsNothing) {
    // This release comes before step 0 begins and is used up by it. In a, the hold and the release
    // cancel out within the action, so a finishes normally and b is not passed over.
    _tutorial->WhenStarted = _release;
    AddStep("skipped");
    const auto holdAndRelease = [this] {
        _hold();
        _release();
    };
    AddStep("a", holdAndRelease, holdAndRelease);
    AddStep("b", _hold);
    Start();
    EXPECT_THAT(Told(), ElementsAre("<a", "a>", "<b"));
}

TEST_F(TutorialTest, AnActionMayStopTheTutorialAndStartAnother) {
    // Stopping first is needed, since a second tutorial is refused while one runs. The outer
    // action is told after the inner ones, hence next is recorded before a in the third case.
    const auto replace = [this] {
        _stop();
        AddStep("next", _hold);
        Start();
    };
    const struct {
        std::function<void()> OnStart, OnFinish;
        std::vector<std::string> Expected;
        bool Runs;
    } cases[] = {{_stop, {}, {"<a"}, false},
                 {{}, _stop, {"<a", "a>"}, false},
                 {replace, {}, {"<next", "<a"}, true},
                 {{}, replace, {"<a", "<next", "a>"}, true}};
    for (const auto& c : cases) {
        AddStep("a", c.OnStart, c.OnFinish);
        AddStep("never");
        Start();
        EXPECT_EQ(Told(), c.Expected);
        EXPECT_EQ(IsBlocked(), c.Runs);
        EXPECT_EQ(_manager->Progress().has_value(), c.Runs);
        // Where the replacement runs, the release ends its held step and one text is told. Where
        // nothing runs, the release must leave no trace, or the following case would skip its
        // first step.
        _release();
        EXPECT_EQ(Told().size(), c.Runs ? 1u : 0u);
        EXPECT_FALSE(IsAnyTutorialActive());
    }
}

TEST_F(TutorialTest, AnActionThatThrowsDoesNotLeaveTheInputBlocked) {
    AddStep("a", [] { throw std::runtime_error("no such screen"); });
    Start();
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no such screen")));
    EXPECT_FALSE(IsBlocked());
}

TEST_F(TutorialTest, TheLiftedButtonTakesTheClickAndItsNeighbourDoesNot) {
    SceneObject& neighbour = *_screen.Find("Neighbour");
    _owner.Listen(neighbour.Get<Button>()->OnClick, Telling("neighbour"));
    AddTaggedStep("play");
    AddTaggedStep("play");
    Start();
    Step();
    _play.Placement.Position.X = 50;
    Tap(neighbour);
    EXPECT_TRUE(_marker.IsActive());
    EXPECT_EQ(_marker.WorldPosition(), (Vector2{50, 100}));
    const Ref<MultiSwitch> dark = _screen.Find("Dark")->Get<MultiSwitch>();
    EXPECT_EQ(dark->State(), 1);

    Tap(_play);
    EXPECT_THAT(Log(), Contains("Tutorial tag selected: play"));
    Step();
    // This tap comes right after the second step began and is ignored; half a second later the
    // same tap ends the step.
    Tap(_play);
    EXPECT_TRUE(_marker.IsActive()) << "the second of two quick taps is not for the next step";
    StepSeconds(0.5);
    Tap(_play);
    EXPECT_FALSE(_play.Get<Canvas>() || _marker.IsActive());
    EXPECT_EQ(dark->State(), 0);
    Tap(neighbour);
    // The neighbour is told once and last, so the earlier tap on it, made under the cover, went
    // unheard.
    EXPECT_THAT(Told(), ElementsAre("<play", "play>", "<play", "play>", "neighbour"));
}

TEST_F(TutorialTest, ATagWithAnIdIsMarkedOnlyByItsWholeTextButClickedByItsBeginning) {
    // The row's tag becomes row7. Tag row does not equal it, so no marker appears, but row7 begins
    // with row, so the tap ends the first step. Input is left open for that tap.
    AddTaggedStep("row").BlockInput = false;
    AddTaggedStep("row7");
    Start();
    _row.Get<TutorialTag>()->SetupTag("7");  // before it wakes
    _row.SetActive(true);
    Step();
    EXPECT_FALSE(_marker.IsActive());
    Tap(_play);
    Tap(_row);
    Step();
    EXPECT_THAT(Told(), ElementsAre("<row", "row>", "<row7"));
    // The tag's data names no order, so the lifted row gets 0 instead of its own 2; stopping
    // brings the 2 back.
    const Canvas& canvas = *_row.Get<Canvas>();
    EXPECT_EQ(std::tie(canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder),
              std::tuple(true, SortingLayer::UI, 0));
    EXPECT_NEAR(_marker.WorldRotation(), 10, 0.01);

    _row.Get<TutorialTag>()->SetupTag("7");  // the lifted state must not be taken for the one to go back to
    _stop();
    EXPECT_EQ(std::tie(canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder),
              std::tuple(false, SortingLayer::Default, 2));
    EXPECT_FALSE(_marker.IsActive() || IsBlocked());
}

TEST_F(TutorialTest, AMarkerWaitsInRealTimeAndNotBeyondItsStep) {
    Time::SetScale(0);
    AddTaggedStep("play").ShowMarkerDelay = 0.5;
    AddTaggedStep("play").ShowMarkerDelay = 1;
    AddTaggedStep("play").ShowMarker = false;
    Start();
    StepSeconds(0.4);
    EXPECT_FALSE(_marker.IsActive());
    StepSeconds(0.2);
    EXPECT_TRUE(_marker.IsActive());

    // The second step ends 0.6 seconds into its delay of 1. Another 0.6 makes 1.2, when its marker
    // would show if the delay outlived the step.
    Tap(_play);
    StepSeconds(0.6);
    Tap(_play);
    StepSeconds(0.6);
    EXPECT_EQ(_manager->CurrentStepIndex, 2);
    EXPECT_FALSE(_marker.IsActive());
}

}  // namespace
}  // namespace Tessane
