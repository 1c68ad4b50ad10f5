#include "engine/motion/ClipSet.h"

#include "engine/content/AssetBundle.h"
#include "engine/motion/Animator.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

class ClipSetTest : public EngineTest {
protected:
    std::shared_ptr<const ClipSet> SetOf(const std::string& json) {
        BundleAsset asset;
        asset.Name = "Clips";
        asset.DataType = KeyOfType<ClipSet>();
        asset.ReadData = &Fields::MakeShared<ClipSet>;
        asset.Text = json;
        return AssetBundle::Open("set", {{asset}, ""})->Assets[0].DataAs<ClipSet>();
    }
    float TurnOf(const char* joint) { return _figure.Find(joint)->Placement.Rotation; }

    SceneObject& _figure = Show(R"({ "children": [ { "name": "Arm" }, { "name": "Mouth" } ], "Animator": { "_clips": {
        "_name": "Smile", "_layer": "Face", "_when": "emotion=1",
        "_motions": { "_target": "Mouth", "_property": "rotation", "_to": 9, "_seconds": 1 } } } })");
    Animator& _animator = *_figure.Get<Animator>();
    const std::shared_ptr<const ClipSet> _onFoot = SetOf(R"({
        "Idle": { "_loops": true, "_seconds": 1 },
        "run": { "_when": "run", "_loops": true, "_returns": true, "_seconds": 1 },
        "attack": { "_when": "attack", "_returns": true,
          "_tracks": { "_target": "Arm", "_property": "rotation", "_keys": [[0.25, -60], [0.75, 40]] } } })");
};

TEST_F(ClipSetTest, ABlowReturnsToWhatHoldsAndLeavesTheFaceAlone) {
    _animator.SetClips(_onFoot.get());
    EXPECT_EQ(_animator.CurrentClip(), "Idle");
    _animator.SetBool("run", true);
    _animator.SetInteger("emotion", 1);
    _animator.SetTrigger("attack");
    StepSeconds(0.5);
    EXPECT_NEAR(TurnOf("Arm"), -10, 0.1);
    StepSeconds(0.6);
    EXPECT_EQ(TurnOf("Arm"), 40);
    EXPECT_EQ(TurnOf("Mouth"), 9);
    EXPECT_EQ(_animator.CurrentClip(), "run");
    _animator.SetBool("run", false);
    EXPECT_EQ(_animator.CurrentClip(), "Idle");
}

TEST_F(ClipSetTest, ASetThatIsLaidOverAnotherTakesOverWhilePlaying) {
    _animator.SetClips(_onFoot.get());
    _animator.SetBool("run", true);
    _animator.SetInteger("emotion", 1);
    _figure.AddChild("Tail");
    const auto riding = SetOf(R"({ "run": { "_when": "run", "_loops": true, "_returns": true,
        "_seconds": 9, "_tracks": { "_target": "Tail", "_property": "rotation", "_keys": [[0.5, 30]] } } })");
    _animator.SetClips(_onFoot.get(), riding.get());
    StepSeconds(1.1);
    EXPECT_EQ(TurnOf("Tail"), 30);
    EXPECT_EQ(TurnOf("Mouth"), 9);
    _animator.SetTrigger("attack");
    EXPECT_EQ(_animator.CurrentClip(), "attack");

    _animator.SetClips(SetOf(R"({ "Idle": null, "Odd": { "_tracks": { "_target": "Arm", "_keys": [1, 2] } } })").get());
    EXPECT_THAT(Problems(), testing::Contains(testing::HasSubstr("the keys of a track")));
}

}  // namespace
}  // namespace Engine
