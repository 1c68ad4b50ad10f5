#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

MATCHER_P2(IsAt, x, y, "") {
    *result_listener << arg.X << ", " << arg.Y;
    return (arg - Vector2{float(x), float(y)}).Length() < 0.01f;
}

class GeometryTest : public EngineTest {
protected:
    SceneObject& _top = Show(R"({ "name": "Top", "size": [400, 200], "position": [10, 20], "children": [
        { "name": "Stretched", "anchorMin": [0, 0], "anchorMax": [1, 0.5], "pivot": [0, 1],
          "offsetMin": [10, 20], "offsetMax": [-30, -40] },
        { "name": "Turned", "anchor": [1, 1], "size": [20, 10], "scale": [2, 2, 1], "rotation": 90 } ] })");
    SceneObject& _stretched = *_top.Find("Stretched");
    SceneObject& _turned = *_top.Find("Turned");
};

TEST_F(GeometryTest, AllWaysToTellAPlaceAgree) {
    EXPECT_THAT(_stretched.ToWorld(_stretched.LocalRect().Min), IsAt(-180, -60));
    EXPECT_THAT(_stretched.ToWorld(_stretched.LocalRect().Max), IsAt(180, -20));
    EXPECT_THAT(_stretched.Placement.Size, IsAt(-40, -60));
    EXPECT_THAT(_stretched.LocalPosition(), IsAt(-190, -40));

    _stretched.SetSize({100, 10});
    _stretched.SetWorldPosition({0, 0});
    EXPECT_THAT(_stretched.WorldBounds().Max, IsAt(100, 0));
    EXPECT_THAT(_stretched.Placement.OffsetMin(), IsAt(190, 70));

    EXPECT_THAT(_turned.ToWorld({10, 0}), IsAt(210, 140));
    EXPECT_THAT(_turned.FromWorld({210, 140}), IsAt(10, 0));
}

TEST_F(GeometryTest, ANewParentKeepsThePlaceOnTheScreenOnlyIfAsked) {
    _stretched.SetParent(_turned, Keep::PlaceOnScreen);
    EXPECT_THAT(_stretched.ToWorld(_stretched.LocalRect().Min), IsAt(-180, -60));
    EXPECT_THAT(_stretched.ToWorld(_stretched.LocalRect().Max), IsAt(180, -20));

    _turned.SetParent(Root());
    EXPECT_THAT(_turned.WorldPosition(), IsAt(320, 568));
    EXPECT_EQ(_stretched.Path(), "Turned.Stretched");
    _turned.SetSiblingIndex(0);
    EXPECT_EQ(_top.SiblingIndex(), 1);
}

}  // namespace
}  // namespace Engine
