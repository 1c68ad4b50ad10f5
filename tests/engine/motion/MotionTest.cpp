#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/motion/TweenAnimation.h"
#include "tests/support/engine/EngineTest.h"

#include <fmt/format.h>
#include <set>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class MotionWitness : public Component {
public:
    void Note(const std::string& text) { Notes.push_back(text); }
    void SetCount(int count) { Count = count; }
    void SwitchOff() { Object().SetActive(false); }
    std::vector<std::string> TakeNotes() { return std::exchange(Notes, {}); }

    std::vector<std::string> Notes;
    int Count = -1;
    Event<> EnabledEvent;

protected:
    void OnEnable() override { EnabledEvent(); }
};
const Registered<MotionWitness> registered{
    {"Note", &MotionWitness::Note}, {"SetCount", &MotionWitness::SetCount}, {"SwitchOff", &MotionWitness::SwitchOff}};

TEST(Easing, GivesTheKnownValues) {
    const struct {
        const char* Name;
        std::optional<float> Rate;
        float AtQuarter, AtSevenTenths;
    } cases[] = {
        {"Linear", {}, 0.25000, 0.70000},          {"EaseIn", {}, 0.06250, 0.49000},
        {"EaseOut", 0.8, 0.17678, 0.64028},        {"EaseInOut", 3, 0.06250, 0.89200},
        {"ElasticIn", 0.4, 0.00391, -0.00000},     {"ElasticOut", 0, 0.91161, 1.00391},
        {"ElasticInOut", 0, 0.01197, 0.97606},     {"BounceIn", {}, 0.02734, 0.31937},
        {"BounceOut", {}, 0.47266, 0.93063},       {"BounceInOut", {}, 0.11719, 0.95500},
        {"BackIn", {}, -0.06414, 0.09287},         {"BackOut", {}, 0.81741, 1.08020},
        {"BackInOut", {}, -0.09968, 1.07883},      {"SineIn", {}, 0.07612, 0.54601},
        {"SineOut", {}, 0.38268, 0.89101},         {"SineInOut", {}, 0.14645, 0.79389},
        {"ExponentialIn", {}, 0.00552, 0.12500},   {"ExponentialOut", 5, 0.57955, 0.91161},
        {"ExponentialInOut", 4, 0.12500, 0.83506},
    };
    for (const auto& c : cases) {
        const Easing ease(ValueNamed<EasingType>(c.Name).value(), c.Rate);
        EXPECT_NEAR(ease(0), 0, 1e-5) << c.Name;
        EXPECT_NEAR(ease(0.25f), c.AtQuarter, 1e-4) << c.Name;
        EXPECT_NEAR(ease(0.7f), c.AtSevenTenths, 1e-4) << c.Name;
        EXPECT_NEAR(ease(1), 1, 1e-5) << c.Name;
    }
    EXPECT_EQ(Easing(EasingType::EaseOut, 0)(0.5f), 1);
    EXPECT_EQ(Easing(static_cast<EasingType>(25))(0.5f), 1);
}

class Motions : public EngineTest {};

TEST_F(Motions, ATweenGoesByItsClockAndEndsOnTime) {
    float game = -1, real = -1;
    _owner.Run(Tween(1, [&](float share) { game = share; }));
    _owner.Run(Tween(
        1, [&](float share) { real = share; }, EasingType::Linear, Clock::Real));
    EXPECT_EQ(game, 0);
    StepSeconds(0.5);
    Time::SetScale(0);
    StepSeconds(0.5);
    EXPECT_NEAR(game, 0.7071, 1e-4);
    EXPECT_EQ(real, 1);
}

TEST_F(Motions, AFinishedTweenRunsItsEndActionAndAStoppedOneDoesNot) {
    for (const bool isFinished : {true, false}) {
        float shown = -1;
        bool hasEnded = false;
        Latest fade;
        _owner.Run(fade,
                   Sequence(Tween(1, [&](float share) { shown = share; }), _owner.Late([&] { hasEnded = true; })));
        isFinished ? fade.Finish() : fade.Stop();
        EXPECT_EQ(shown, isFinished ? 1 : 0);
        StepSeconds(1.5);
        EXPECT_EQ(hasEnded, isFinished);
    }
}

TEST_F(Motions, EveryPropertyMoves) {
    SceneObject& card = Show(R"({ "position": [10, 0], "Graphic": {}, "MotionWitness": {}, "Animator": { "_clips": {
        "_motions": [
            { "_property": "position", "_to": [30, 40], "_seconds": 1, "_ease": "Linear" },
            { "_property": "size", "_from": [100, 100], "_to": [0, 200], "_seconds": 1, "_ease": ["EaseIn", 3] },
            { "_property": "scale", "_to": 3, "_seconds": 1, "_ease": "Linear" },
            { "_property": "rotation", "_to": 90, "_seconds": 1, "_ease": "Linear" },
            { "_property": "color", "_to": "#00ffff", "_seconds": 1, "_ease": "Linear" },
            { "_property": "SetCount", "_from": 0, "_to": 10, "_seconds": 1, "_ease": "Linear" },
            { "_target": "Group", "_property": "alpha", "_to": 0, "_seconds": 1, "_ease": "Linear" },
            { "_target": "Plain", "_property": "alpha", "_to": 0, "_seconds": 1, "_ease": "Linear" },
            { "_target": "Gone", "_property": "alpha", "_to": 0, "_seconds": 1 } ] } },
        "children": [ { "name": "Group", "Graphic": {}, "CanvasGroup": {} }, { "name": "Plain", "Graphic": {} },
                      { "name": "Gone", "Graphic": {} } ] })");
    card.Find("Gone")->Destroy();
    card.Get<Animator>()->Advance(0.5);
    EXPECT_EQ(card.Placement.Position, (Vector2{20, 20}));
    EXPECT_EQ(card.Placement.Size, (Vector2{87.5, 112.5}));
    EXPECT_EQ(card.Placement.Scale, (Vector2{2, 2}));
    EXPECT_EQ(card.Placement.Rotation, 45);
    EXPECT_EQ(card.Get<Graphic>()->GetColor(), (Color{0.5, 1, 1, 1}));
    EXPECT_EQ(card.Get<MotionWitness>()->Count, 5);
    EXPECT_EQ(card.Find("Group")->Get<CanvasGroup>()->Alpha(), 0.5);
    EXPECT_EQ(card.Find("Group")->Get<Graphic>()->GetColor().A, 1);
    EXPECT_EQ(card.Find("Plain")->Get<Graphic>()->GetColor().A, 0.5);
}

TEST_F(Motions, OnlyWhatTurnsSlowlyDoesSoInFewSteps) {
    const struct {
        double Seconds, To;
        int StepsInASecond;
    } cases[] = {{24, -360, 15}, {2, 360, 60}, {24, 6, 60}};
    for (const auto& c : cases) {
        SceneObject& rays = Show(fmt::format(
            R"({{ "Animator": {{ "_clips": {{ "_loops": true, "_motions": {{
                 "_property": "rotation", "_from": 0, "_to": {}, "_seconds": {}, "_ease": "Linear" }} }} }} }})",
            c.To, c.Seconds));
        std::set<float> seen;
        for (int frame = 0; frame < 60; ++frame) {
            Step();
            seen.insert(rays.Placement.Rotation);
        }
        EXPECT_NEAR(seen.size(), c.StepsInASecond, 1) << c.Seconds << " seconds to " << c.To;
        EXPECT_NEAR(rays.Placement.Rotation, c.To / c.Seconds, 1);
    }
}

TEST_F(Motions, FaultyClipsAreToldAndDoNoHarm) {
    const struct {
        std::string Clip, Fault;
    } cases[] = {
        {R"("_motions": { "_property": "wobble", "_to": 1 })", "_property: wobble is no property of Card"},
        {R"("_motions": { "_property": "Note", "_from": 0, "_to": 1 })", "nor an operation that takes a number"},
        {R"("_motions": { "_property": "SetCount", "_to": 1 })", "needs a _from"},
        {R"("_motions": { "_property": "alpha", "_to": 1 })", "Card has no alpha"},
        {R"("_motions": { "_property": "size", "_to": 1 })", "_to: 1 is not [x, y]"},
        {R"("_motions": { "_to": [0, 0], "_ease": "Wild" })", "\"Wild\" is not one of"},
        {R"("_motions": [ { "_to": [0, 0] }, { "_to": [0, 0], "_realTime": true } ])", "must agree in _realTime"},
        {R"("_when": "face=three")", "is not a condition"},
        {R"("_loops": true)", "must take some time"},
    };
    for (const auto& c : cases) {
        Show(R"({ "name": "Card", "MotionWitness": {}, "Animator": { "_clips": { )" + c.Clip + " } } }");
        Step();
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(c.Fault))) << c.Clip;
    }
}

TEST_F(Motions, TweenAnimationsShareADrawer) {
    SceneObject& drawer = Show(R"x({ "name": "Drawer", "rotation": 20, "MotionWitness": {}, "children": [
        { "name": "Open", "TweenAnimation": { "_onFinish": "Drawer.Note(open)", "_motion": {
            "_target": "Drawer", "_property": "rotation", "_to": 120, "_delay": 0.5, "_seconds": 1, "_ease": "Linear" } } },
        { "name": "Shut", "active": false, "TweenAnimation": { "_motion": {
            "_target": "Drawer", "_property": "rotation", "_to": 0, "_seconds": 1, "_realTime": true } } },
        { "name": "Lamp", "TweenAnimation": { "_motion": { "_property": "scale", "_to": 2, "_seconds": 100 } } } ] })x");
    const auto open = drawer.Find("Open")->Get<TweenAnimation>(), shut = drawer.Find("Shut")->Get<TweenAnimation>(),
               lamp = drawer.Find("Lamp")->Get<TweenAnimation>();
    const auto witness = drawer.Get<MotionWitness>();
    const float& angle = drawer.Placement.Rotation;

    lamp->Play();
    open->Play();
    StepSeconds(1);
    EXPECT_NEAR(angle, 70, 0.01);
    open->PlayBackwards();
    StepSeconds(0.25);
    EXPECT_NEAR(angle, 45, 0.01);
    StepSeconds(0.25);
    EXPECT_EQ(angle, 20);
    EXPECT_FALSE(open->IsPlaying());
    EXPECT_THAT(witness->Notes, IsEmpty());

    EXPECT_FALSE(open->SetEndValue(Vector2{1, 1}));
    EXPECT_TRUE(open->SetEndValue(200.0f));
    open->Play();
    open->Finish();
    EXPECT_EQ(angle, 200);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("open"));

    drawer.Placement.Rotation = 100;
    open->Restart();
    StepSeconds(1);
    EXPECT_NEAR(angle, 150, 0.01);
    shut->Play();
    EXPECT_FALSE(open->IsPlaying());
    EXPECT_TRUE(lamp->IsPlaying());
    Time::SetScale(0);
    StepSeconds(1);
    EXPECT_EQ(angle, 0);
    EXPECT_THAT(witness->Notes, IsEmpty());
}

TEST_F(Motions, AClipStartsWhenWhatItNamesChangesAndAllHolds) {
    SceneObject& hero = Show(R"x({ "MotionWitness": {}, "Animator": { "_clips": [
        { "_when": ["hit", "target=2", "isBlocked=false"], "_moments": { "_call": "Note(hit)" } },
        { "_when": "face=0", "_moments": { "_call": "Note(calm)" } },
        { "_when": "isBlocked", "_moments": { "_call": "Note(shield)" } },
        { "_when": "speed>0.1", "_moments": { "_call": "Note(run)" } } ] } })x");
    const auto animator = hero.Get<Animator>();
    const auto witness = hero.Get<MotionWitness>();

    animator->SetInteger("face", 0);
    animator->SetInteger("face", 0);
    animator->SetFloat("speed", 0.1f);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("calm"));

    animator->SetTrigger("hit");  // waits for its target, and is then used up
    for (const int target : {2, 1, 2}) animator->SetInteger("target", target);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("hit"));

    animator->SetBool("isBlocked", true);
    animator->SetTrigger("hit");
    animator->ResetTrigger("hit");
    animator->SetBool("isBlocked", false);
    animator->SetFloat("speed", 0.2f);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("shield", "run"));
}

TEST_F(Motions, AClipKeepsItsTimesLoopsAndIsEndedByItsOwnMoments) {
    SceneObject& coin = Show(R"x({ "MotionWitness": {}, "Animator": { "_clips": [
        { "_when": "flip", "_moments": [ { "_at": 0.5, "_call": "SetTrigger(spin)" }, { "_call": "Note(flip)" },
                                         { "_at": 0.5, "_call": "Note(replaced)" } ] },
        { "_when": "spin", "_loops": true, "_moments": { "_at": 1, "_call": "Note(round)" }, "_motions": [
            { "_property": "rotation", "_to": 0, "_delay": 0.5, "_seconds": 0.5, "_ease": "Linear" },
            { "_property": "rotation", "_to": 100, "_seconds": 0.5, "_ease": "Linear" } ] },
        { "_when": "drop", "_moments": [ { "_at": 0.1, "_call": "SwitchOff" }, { "_at": 0.1, "_call": "Note(off)" } ] }
        ] } })x");
    const auto animator = coin.Get<Animator>();
    const auto witness = coin.Get<MotionWitness>();

    animator->SetTrigger("flip");
    StepSeconds(0.5 + 0.75);
    EXPECT_NEAR(coin.Placement.Rotation, 50, 0.01);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("flip"));
    StepSeconds(1.25);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("round", "round"));

    animator->Advance(3600.1);
    Time::SetScale(0);
    StepSeconds(1);
    EXPECT_NEAR(coin.Placement.Rotation, 20, 0.01);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("round"));

    Time::SetScale(1);
    animator->SetTrigger("drop");
    StepSeconds(2);
    EXPECT_FALSE(coin.IsActive());
    EXPECT_THAT(witness->Notes, IsEmpty());
}

TEST_F(Motions, AnAnimatorForgetsWhenSwitchedOffAndKeepsWhatItIsToldWhileOff) {
    SceneObject& panel = *Instantiate(Template::Parse("test", R"x({ "name": "Panel", "MotionWitness": {}, "children": {
        "Animator": { "_clips": [
            { "_moments": { "_call": "Panel.Note(idle)" } },
            { "_when": "open", "_moments": [ { "_call": "Panel.Note(open)" }, { "_at": 1, "_call": "Panel.Note(wide)" } ] }
        ] } } })x"),
                                      Root());
    const auto animator = panel.GetBelow<Animator>();
    const auto witness = panel.Get<MotionWitness>();

    for (const char* opening : {"first opening", "second opening"}) {
        animator->SetBool("open", true);
        animator->Advance(0.5);
        StepSeconds(2);
        EXPECT_THAT(witness->Notes, IsEmpty()) << opening;
        panel.SetActive(true);
        StepSeconds(0.5);
        EXPECT_THAT(witness->TakeNotes(), ElementsAre("open", "wide")) << opening;
        panel.SetActive(false);
    }

    panel.SetActive(true);
    EXPECT_FALSE(animator->GetBool("open"));
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("idle"));

    // The panel is enabled before the animator below it, and restores what that has forgotten.
    _owner.Listen(witness->EnabledEvent, [&] { animator->SetBool("open", true); });
    panel.SetActive(false);
    panel.SetActive(true);
    EXPECT_THAT(witness->TakeNotes(), ElementsAre("open"));
}

}  // namespace
}  // namespace Engine
