/*
 * Runs the whole family of state switches through one common set of rules, driven by a table, and
 * then checks special cases one by one. Each table row holds the JSON fields of a kind and a
 * function that boils the state of the driven objects down to one number. The common test builds a
 * fresh scene per row, with two switches sharing the same targets, so that it can tell whether a
 * switch has applied its state again or left the other's result alone.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/SpriteRenderer.h"
#include "engine/effects/TrailRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/switches/Broadcasts.h"
#include "framework/ui/switches/MultiSwitchAnimatorBool.h"
#include "framework/ui/switches/MultiSwitchText.h"
#include "framework/ui/widgets/TessaneButton.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestLocalization.h"

namespace Tessane {
namespace {

// Something for every switch to drive. A and B are alike; their parent is 50 to the right of the middle.
struct Targets {
    SceneObject &A, &B;

    // Looks the component up on A at each call, so it must not be used once A has been destroyed.
    template <class T>
    T& Of() const {
        return *A.Get<T>();
    }
    // 1 when it holds for A, plus 2 when it holds for B.
    template <class T, class Holds>
    float Which(Holds holds) const {
        return std::invoke(holds, *A.Get<T>()) + 2 * std::invoke(holds, *B.Get<T>());
    }
};

// Goes into an object that is already open and gets more fields after it, so it has neither braces
// around it nor a comma at its end.
constexpr char TargetParts[] = R"("size": [10, 10], "TessaneImage": {}, "TessaneButton": {}, "CanvasGroup": {},
    "Animator": {}, "SpriteRenderer": {}, "ParticleSystem": {}, "TrailRenderer": {}, "ScrollRectEx": { "_content": null },
    "Label": {}, "TextSetter": {})";

// One row of the table. InState0 and InState1 must differ, or the test could not tell which switch
// acted last. AppliesARepeatedState marks the kinds expected to show state 0 when it is set again
// after the other switch has applied state 1.
struct Kind {
    std::string Name, Fields;
    float (*Look)(Targets);
    float InState0, InState1, Beyond, Below;  // the last two: in states 2 and -1, coming from state 1
    bool AppliesARepeatedState = false;
};

// A missing sprite counts as width 0, which differs from both sprites in the table (4 and 32).
float WidthOf(const Sprite& sprite) { return sprite ? sprite->Size().X : 0; }
float Enabled(Targets t) { return t.Which<Animator>(&Animator::IsEnabled); }
float Interactable(Targets t) { return t.Which<TessaneButton>(&TessaneButton::IsInteractable); }
// Reads the upper end of the start colour, so for a random choice between two colours it is the
// second one that counts.
float RedOfStart(Targets t) { return t.Of<ParticleSystem>().StartColor.At(1).R; }

// The texts for points, colours and sprites are shared by several kinds, so a change here shifts
// the expected numbers of many rows.
const std::string Both = R"("_objects": ["A", "B"])", Points = R"("_objects": [[1, 2], [3, 4, 5]])",
                  RectPoints = R"("_rectTransform": "A", )" + Points, OwnPoints = R"("_transform": "A", )" + Points,
                  Colors = R"("_colors": ["#ff0000", "#00ff00"])",
                  Gradients = R"([["#0000ff", "#ff0000"], ["#ffffff", "#00ff00"]])",
                  Sprites = R"("_sprites": ["Sprites/Flag", "Sprites/Medal"])",
                  Forwarding = R"("_switches": [null, "Forwarded"])";

// Kinds that turn things on by index turn all of them off in a state without an entry, giving 0,
// or 3 for the inverted buttons. Kinds that apply a value keep the last one. The offsets start
// from a 10 unit box spanning -5 to 5: a lower edge at 2 leaves a height of 3, an upper edge at 2
// makes it 7. The text row puts "0" before the label so that an empty label reads as 0 instead of
// throwing.
const Kind Kinds[] = {
    {"GameObjectActive", Both, [](Targets t) { return t.A.IsActive() + 2.0f * t.B.IsActive(); }, 1, 2, 0, 0},
    {"ComponentEnabled", R"("_objects": ["A:Animator", "B:Animator"])", Enabled, 1, 2, 0, 0},
    {"CanvasGroup", Both,
     [](Targets t) {
         return t.Which<CanvasGroup>([](auto& g) { return g.Alpha() + g.IsInteractable() + g.BlocksRaycasts(); });
     },
     3, 6, 0, 0},
    {"ButtonInteractable", Both, Interactable, 1, 2, 0, 0},
    {"ButtonNotInteractable", Both, Interactable, 2, 1, 3, 3},
    {"AnimatorBool", R"("_animator": "A", "_objects": ["a", "b", ""])",
     [](Targets t) { return t.Of<Animator>().GetBool("a") + 2.0f * t.Of<Animator>().GetBool("b"); }, 1, 2, 0, 0},
    {"CanvasGroupAlpha", R"("_canvasGroup": "A", "_objects": [0.25, 0.5])",
     [](Targets t) { return t.Of<CanvasGroup>().Alpha(); }, 0.25, 0.5, 0.5, 0.5},
    {"AnchorPoint", R"("_rectTransform": "A", "_objects": [{ "Max": [1, 1] }, { "Min": [1, 0], "Max": [1, 1] }])",
     [](Targets t) { return t.A.Placement.AnchorMin.X + 2 * t.A.Placement.AnchorMax.Y; }, 2, 3, 3, 3},
    {"AnchoredPosition", RectPoints, [](Targets t) { return t.A.Placement.Position.Y; }, 2, 4, 4, 4},
    {"Pivot", RectPoints, [](Targets t) { return t.A.Placement.Pivot.Y; }, 2, 4, 4, 4},
    {"OffsetMin", RectPoints, [](Targets t) { return t.A.Placement.Size.Y; }, 3, 1, 1, 1},
    {"OffsetMax", RectPoints, [](Targets t) { return t.A.Placement.Size.Y; }, 7, 9, 9, 9},
    {"RectTransformDimensions",
     R"("_rectTransform": "A", "_objects": [{ "_sizeDelta": [5, 5] }, { "_sizeDelta": [9, 9], "_anchoredPosition": [2, 0] }])",
     [](Targets t) { return t.A.Placement.Size.X - t.A.Placement.Position.X; }, 5, 7, 7, 7},
    {"LocalPosition", OwnPoints, [](Targets t) { return t.A.WorldPosition().X; }, 51, 53, 53, 53},
    {"WorldPosition", OwnPoints, [](Targets t) { return t.A.WorldPosition().X; }, 1, 3, 3, 3},
    {"Scale", OwnPoints, [](Targets t) { return t.A.Placement.Scale.Y; }, 2, 4, 4, 4},
    {"ParentScrollParentSnap", R"("_targetScrollRect": "A", "_objects": [{}, { "_parentScroll": "B" }])",
     [](Targets t) { return t.Of<ScrollRectEx>().GetParentScroll() ? 1.0f : 0; }, 0, 1, 1, 1},

    {"Color", R"("_graphic": "A:Label", )" + Colors, [](Targets t) { return t.Of<Label>().GetColor().R; }, 1, 0, 0, 0},
    {"ColorMultipleGraphics", R"("_graphics": ["A:Label", null, "B:Label"], )" + Colors,
     [](Targets t) { return t.Which<Label>([](auto& label) { return label.GetColor().G; }); }, 0, 3, 3, 3},
    {"Sprite", R"("_image": "A", )" + Sprites, [](Targets t) { return WidthOf(t.Of<Image>().GetSprite()); }, 4, 32, 32,
     32},
    {"SpriteRenderedSprite", R"("_spriteRenderer": "A", )" + Sprites,
     [](Targets t) { return WidthOf(t.Of<SpriteRenderer>().GetSprite()); }, 4, 32, 32, 32},
    {"SpriteRendererColor", R"("_spriteRenderer": "A", )" + Colors,
     [](Targets t) { return t.Of<SpriteRenderer>().GetColor().R; }, 1, 0, 0, 0},
    {"SpriteRenderersEnabled", R"("_spriteRenderers": ["A", null, "B"])",
     [](Targets t) { return t.Which<SpriteRenderer>(&SpriteRenderer::IsEnabled); }, 0, 3, 3, 0},
    {"AnimatorInt", R"("_animator": "A", "_stateName": "face")",
     [](Targets t) { return t.Of<Animator>().GetFloat("face"); }, 0, 1, 2, -1, true},
    {"ParticleStartColor", R"("_particleSystem": "A", )" + Colors, RedOfStart, 1, 0, 0, 0},
    {"ParticleStartColorRandomBetweenTwoColors",
     R"("_particleSystem": "A", "_colors": [{ "_color1": "#000000" }, { "_color2": "#000000" }])", RedOfStart, 1, 0, 0,
     0},
    {"ParticleColorOverLifeTime", R"("_particleSystem": "A", "_gradients": )" + Gradients,
     [](Targets t) { return t.Of<ParticleSystem>().ColorOverLifetime.At(1).R; }, 1, 0, 0, 0},
    {"TrailColor", R"("_trailRenderer": "A", "_colors": )" + Gradients,
     [](Targets t) { return t.Of<TrailRenderer>().ColorGradient.At(1).R; }, 1, 0, 0, 0},
    {"Text", R"("_textSetter": "A", "_texts": [{ "DefaultValue": "5" }, { "DefaultValue": "6" }])",
     [](Targets t) { return std::stof("0" + t.Of<Label>().Text()); }, 5, 6, 6, 6},

    {"Broadcast", Forwarding, [](Targets t) { return t.Of<Animator>().GetFloat("forwarded"); }, 0, 1, 2, -1, true},
    {"PlatformBroadcast", Forwarding, [](Targets t) { return t.Of<Animator>().GetFloat("forwarded"); }, 0, 1, 2, -1,
     true},
};

class SwitchesTest : public FrameworkTest {
protected:
    // The targets, and two switches of a kind that have not woken: "One" and "Two". Both have the default state 1.
    SceneObject& ShowTwoOf(const Kind& kind) {
        // The anchor lies on the parent's right edge, at 100 in the world, while the parent's
        // middle is at 50. An X of 1 thus gives 51 as a local position and 1 as a world position,
        // and neither can be mistaken for an offset from the anchor.
        const std::string target = R"({ "anchor": [1, 0.5], )" + std::string(TargetParts),
                          byDefault = kind.Name == "PlatformBroadcast" ? "" : R"(, "_defaultValueOnAwake": 1)",
                          aSwitch = R"({ "active": false, "MultiSwitch)" + kind.Name + R"(": { )" + kind.Fields +
                                    byDefault + " }";
        // The switches start inactive so that a test can set a state before they wake. "Forwarded"
        // passes its state on to A's animator, which is where the two broadcasting kinds are
        // looked at.
        return Show(R"({ "position": [50, 0], "size": [100, 100], "children": [)" + target + R"(, "name": "A" },)" +
                    target + R"(, "name": "B" },)" + aSwitch + R"(, "name": "One" },)" + aSwitch + R"(, "name": "Two" },
            { "name": "Forwarded", "MultiSwitchAnimatorInt": { "_animator": "A", "_stateName": "forwarded" } } ] })");
    }

    TestLocalization _localization;
};

TEST_F(SwitchesTest, EveryKindKeepsTheRulesOfTheFamily) {
    for (const Kind& kind : Kinds) {
        SCOPED_TRACE(kind.Name);
        SceneObject& root = ShowTwoOf(kind);
        const Targets targets{*root.Find("A"), *root.Find("B")};
        const Ref<MultiSwitch> one = root.Find("One")->Get<MultiSwitch>(), two = root.Find("Two")->Get<MultiSwitch>();

        // A state set on a sleeping switch takes effect at once.
        one->SetState(0);
        EXPECT_EQ(kind.Look(targets), kind.InState0) << "before waking";
        one->Object().SetActive(true);
        // Waking keeps the 0 set earlier instead of going to the default 1. PlatformBroadcast is
        // the exception and replaces it.
        EXPECT_EQ(one->State(), kind.Name == "PlatformBroadcast" ? 1 : 0) << "woken with a state";
        // The second switch never had a state, so it applies the default and overwrites what the
        // first one did to the shared targets.
        two->Object().SetActive(true);
        EXPECT_EQ(kind.Look(targets), kind.InState1) << "woken without a state";

        // The first switch is still in state 0, so most kinds do nothing and the second one's
        // result stays. For PlatformBroadcast this is a real change, since it woke in state 1.
        one->SetState(0);
        EXPECT_EQ(kind.Look(targets), kind.AppliesARepeatedState ? kind.InState0 : kind.InState1) << "repeated";

        for (const auto& [state, look] : {std::pair{2, kind.Beyond}, {-1, kind.Below}}) {
            // Going back to 1 first makes both rounds start from the same look, which matters to
            // the kinds that keep the last value.
            one->SetState(1);
            one->SetState(state);
            EXPECT_EQ(one->State(), state);
            EXPECT_EQ(kind.Look(targets), look) << "in state " << state;
        }

        // A switch has to put up with a target that is gone. The state set here differs from the
        // current -1, so it really is applied.
        targets.A.Destroy();
        one->SetState(0);
        EXPECT_THAT(Problems(), testing::IsEmpty());
        root.Destroy();
    }
}

// A fills places 0 and 2, so turning the entries on or off one after another would leave it off in
// state 0. The switch must ask whether any entry for the current state names the object.
TEST_F(SwitchesTest, AnObjectListedTwiceIsOnInBothStates) {
    enum class Result { Draw = 2, Void };
    SceneObject& root =
        Show(R"({ "MultiSwitchGameObjectActive": { "_objects": ["A", null, "A"] }, "children": [{ "name": "A" }] })");
    const Ref<MultiSwitch> aSwitch = root.Get<MultiSwitch>();
    // Takes any type so that one helper covers bool and enum states: false and true stand for 0
    // and 1, Draw for 2, and Void for 3, which has no entry.
    const auto isOnIn = [&](auto state) {
        aSwitch->SetState(state);
        return root.Find("A")->IsActive();
    };
    EXPECT_TRUE(isOnIn(false));
    EXPECT_FALSE(isOnIn(true));
    EXPECT_TRUE(isOnIn(Result::Draw));
    EXPECT_FALSE(isOnIn(Result::Void));
}

// The clip for a=false calls SetState(2) while SetState(1) is still at work. The outer call must
// then give up, or it would go on to set b after the inner one has chosen c.
TEST_F(SwitchesTest, AStateSetWhileSwitchingWins) {
    SceneObject& root = Show(R"json({ "MultiSwitchAnimatorBool": { "_objects": ["a", "b", "c"] },
        "Animator": { "_clips": { "_when": "a=false", "_moments": { "_call": "SetState(2)" } } } })json");
    root.Get<MultiSwitch>()->SetState(1);
    EXPECT_FALSE(root.Get<Animator>()->GetBool("b"));
    EXPECT_TRUE(root.Get<Animator>()->GetBool("c"));
}

TEST_F(SwitchesTest, AnimatorBoolRestoresWhatTheAnimatorForgotOrForgetsToo) {
    SceneObject& root = Show(R"json({ "MultiSwitchAnimatorBool": { "_objects": ["a", "b"] }, "Animator": { "_clips": [
        { "_when": "a", "_motions": { "_property": "rotation", "_to": 10 } },
        { "_when": "b=false", "_motions": { "_property": "rotation", "_to": 20 } } ] } })json");
    const Ref<MultiSwitchAnimatorBool> aSwitch = root.Get<MultiSwitchAnimatorBool>();
    const Ref<Animator> animator = root.Get<Animator>();
    // Going inactive makes the animator lose its parameters, which is what the switch has to make
    // up for.
    const auto switchOffAndOn = [&] {
        root.SetActive(false);
        root.SetActive(true);
    };

    aSwitch->SetState(0);
    switchOffAndOn();
    EXPECT_TRUE(animator->GetBool("a"));
    // A rotation of 10 and not 20 shows that the clip for a has the last word after the restoring.
    EXPECT_EQ(root.Placement.Rotation, 10);

    // With false as the second argument the state is not restored: the switch forgets it together
    // with the animator. It ends up without a state, so setting 1 again counts as a change and is
    // applied, not skipped as a repeat.
    aSwitch->SetState(true, false);
    switchOffAndOn();
    EXPECT_FALSE(animator->GetBool("b"));
    EXPECT_EQ(aSwitch->State(), MultiSwitch::NoState);
    aSwitch->SetState(1);
    EXPECT_TRUE(animator->GetBool("b"));
}

TEST_F(SwitchesTest, ATextWithAPlaceWaitsForItsValues) {
    SceneObject& root =
        Show(R"({ "Label": {}, "TextSetter": {}, "MultiSwitchText": { "_defaultValueOnAwake": 0, "_texts": [
        { "TranslationTag": "T_PLAY" }, { "TranslationTag": "T_ENERGY", "DefaultValue": "{0}/{1}" } ] } })");
    const Ref<MultiSwitchText> aSwitch = root.Get<MultiSwitchText>();
    // The second text has places for values, so the label keeps "Play" until SetText brings them.
    // The result then follows the translation of the tag, not the default "{0}/{1}", which would
    // have given "3/5".
    aSwitch->SetState(1);
    EXPECT_EQ(root.Get<Label>()->Text(), "Play");
    aSwitch->SetText(3, 5);
    EXPECT_EQ(root.Get<Label>()->Text(), "Energy: 3 of 5");
}

TEST_F(SwitchesTest, DevelopersStepThroughTheStatesAndApplyOneAgain) {
    SceneObject& root = Show(R"({ "MultiSwitchScale": { "_objects": [[2, 2], [3, 3]] } })");
    const Ref<BasicMultiSwitch> aSwitch = root.Get<BasicMultiSwitch>();
    // Throws away what was logged while the scene was built, so that the last check sees just the
    // steps.
    TakeLog();
    aSwitch->DEBUG_IncrementState();
    // Spoils the scale behind the switch's back. The refresh must apply state 0 although it has
    // not changed, and it adds no line to the log.
    root.Placement.Scale = {};
    aSwitch->DEBUG_Refresh();
    EXPECT_EQ(root.Placement.Scale, (Vector2{2, 2}));
    aSwitch->DEBUG_DecrementState();
    EXPECT_THAT(TakeLog(), testing::ElementsAre("Setting state to: 0", "Setting state to: -1"));
}

}  // namespace
}  // namespace Tessane
