#include "engine/canvas/Canvas.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class CanvasTest : public EngineTest {
protected:
    std::string NameAt(Vector2 point) {
        Step();
        const Seen* seen = Display::Current().FrontMost(point);
        return seen ? seen->Element->Object().Name : "nothing";
    }

    // Left, top, width and height, from the upper left corner of its parent.
    std::array<float, 4> BoxOf(std::string_view name) {
        const Ref<SceneObject> object = Root().Find(name);
        const Rect own = object->WorldBounds(), parent = object->Parent()->WorldBounds();
        return {own.Min.X - parent.Min.X, parent.Max.Y - own.Max.Y, own.Size().X, own.Size().Y};
    }
};

TEST_F(CanvasTest, AnOverridingCanvasIsPlacedByLayerThenOrder) {
    SceneObject& root = Show(R"({"Canvas": {}, "children": [
        {"name": "Lifted", "Canvas": {"_sortingOrder": 5}, "children": [
            {"name": "First", "size": [10, 10], "Canvas": {"_sortingOrder": -9}, "Graphic": {}}]},
        {"name": "Second", "size": [10, 10], "Canvas": {"_overrideSorting": true, "_sortingOrder": 3}, "Graphic": {}},
        {"name": "Third", "size": [10, 10], "Graphic": {}}]})");
    const Ref<Canvas> lifted = root.Find("Lifted")->Get<Canvas>(), second = root.Find("Second")->Get<Canvas>();
    EXPECT_EQ(&root.Find("First")->Get<Canvas>()->RootCanvas(), root.Get<Canvas>().Get());

    EXPECT_EQ(NameAt({}), "Second");
    lifted->OverrideSorting = true;
    EXPECT_EQ(NameAt({}), "First");
    second->SortingLayer = SortingLayer::UI;
    EXPECT_EQ(NameAt({}), "Second");
    second->DestroyComponent();
    lifted->SortingOrder = 0;
    EXPECT_EQ(NameAt({}), "Third");
}

TEST_F(CanvasTest, GroupsAddUpAndTellThoseBelow) {
    struct Listener : Component {
        void OnCanvasGroupChanged() override { Heard.push_back(CanvasGroup::AllowInteraction(Object())); }
        std::vector<bool> Heard;
    };
    SceneObject& outer = Show(R"({"CanvasGroup": {"_alpha": 0.5}, "children": [
        {"name": "Inner", "size": [10, 10], "CanvasGroup": {"_alpha": 0.5}, "Graphic": {}}]})");
    const auto &below = outer.Find("Inner")->Add<Listener>(), &beside = Show("{}").Add<Listener>();
    const Ref<CanvasGroup> group = outer.Get<CanvasGroup>();

    group->SetInteractable(false);
    group->SetInteractable(false);
    ASSERT_EQ(NameAt({}), "Inner");
    EXPECT_EQ(Display::Current().FrontMost({})->Visual.Alpha, 0.25f);
    EXPECT_FALSE(Display::Current().FrontMost({})->Visual.IsInteractable);
    group->SetBlocksRaycasts(false);
    EXPECT_EQ(NameAt({}), "nothing");
    group->SetEnabled(false);
    EXPECT_EQ(NameAt({}), "Inner");
    EXPECT_THAT(below.Heard, ElementsAre(false, false, true));
    EXPECT_THAT(beside.Heard, ElementsAre());
}

TEST_F(CanvasTest, NestedGroupsAndWrappedTextsComeOutInOnePassWhileSwitchedOff) {
    struct Wrapped : Component {
        Vector2 PreferredSize() const override { return {-1, 6000 / Object().LocalRect().Size().X}; }
    };
    SceneObject& list = Show(R"({"name": "List", "size": [330, 0],
        "LayoutGroup": {"_spacing": 5, "_padding": [10, 1, 20, 2], "_fitsContent": true}, "children": [
        {"name": "Post", "anchorMin": [0, 0], "anchorMax": [1, 1],
         "LayoutGroup": {"_padding": 50, "_fitsContent": true}, "children": [
            {"name": "Text", "anchorMin": [0, 0], "anchorMax": [1, 0]}]},
        {"name": "Hidden", "active": false, "size": [10, 500]},
        {"name": "Grid", "anchorMin": [0, 0], "anchorMax": [1, 0],
         "LayoutGroup": {"_direction": "Grid", "_cellSize": [145, 20], "_spacing": 10, "_fitsContent": true},
         "children": [{}, {"name": "Cell2"}, {"name": "Cell3"}]},
        {"name": "Empty", "size": [30, 99], "LayoutGroup": {"_spacing": 7, "_fitsContent": true}}]})");
    list.Find("Text")->Add<Wrapped>();
    list.SetActive(false);

    for (int pass = 0; pass < 2; ++pass) {
        LayOutNow(list);
        EXPECT_THAT(BoxOf("Text"), ElementsAre(50, 50, 200, 30));
        EXPECT_THAT(BoxOf("Post"), ElementsAre(10, 1, 300, 130));
        EXPECT_THAT(BoxOf("Grid"), ElementsAre(10, 136, 300, 50));
        EXPECT_THAT(BoxOf("Cell2"), ElementsAre(155, 0, 145, 20));
        EXPECT_THAT(BoxOf("Cell3"), ElementsAre(0, 30, 145, 20));
        EXPECT_THAT(BoxOf("Empty"), ElementsAre(150, 191, 30, 0));
        EXPECT_EQ(list.LocalRect().Size(), (Vector2{330, 188}));  // the empty group takes no spacing
    }
}

TEST_F(CanvasTest, ARowIsAsHighAsItsTallestMember) {
    SceneObject& row = Show(R"({"size": [300, 0],
        "LayoutGroup": {"_direction": "Horizontal", "_padding": 4, "_fitsTallestChild": true}, "children": [
        {"name": "Ground", "anchorMin": [0, 0], "anchorMax": [1, 1], "LayoutElement": {"_ignoresLayout": true}},
        {"size": [10, 900], "LayoutElement": {"_ignoresLayout": true}},
        {"name": "Face", "size": [40, 40]},
        {"name": "Line", "anchorMin": [0, 0], "anchorMax": [0, 1], "size": [2, 0]},
        {"name": "Text", "size": [200, 0], "Label": {"_fontSize": 20, "_text": "1\n2\n3"}}]})");
    Step();
    EXPECT_THAT(BoxOf("Ground"), ElementsAre(0, 0, 300, 80));
    EXPECT_THAT(BoxOf("Face"), ElementsAre(4, 20, 40, 40));
    EXPECT_THAT(BoxOf("Line"), ElementsAre(44, 4, 2, 72));
    EXPECT_THAT(BoxOf("Text"), ElementsAre(46, 4, 200, 72));
    row.Find("Text")->SetActive(false);
    Step();
    EXPECT_EQ(row.LocalRect().Size().Y, 48);
}

TEST_F(CanvasTest, AGridCentersEachRowByItself) {
    Show(R"({"size": [400, 100], "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}],
        "LayoutGroup": {"_direction": "Grid", "_cellSize": [150, 20], "_spacing": 10, "_centersRows": true}})");
    StepFrames(2);
    EXPECT_THAT(BoxOf("A"), ElementsAre(45, 0, 150, 20));
    EXPECT_THAT(BoxOf("B"), ElementsAre(205, 0, 150, 20));
    EXPECT_THAT(BoxOf("C"), ElementsAre(125, 30, 150, 20));
}

TEST_F(CanvasTest, ARowGivesPreferredAndLeastWidthsUntilItIsDisabled) {
    SceneObject& row = Show(R"({"size": [0, 40],
        "LayoutGroup": {"_direction": "Horizontal", "_spacing": 2, "_padding": 4, "_fitsContent": true}, "children": [
        {"name": "Page", "anchorMin": [0, 0], "anchorMax": [1, 1], "LayoutElement": {"_preferredSize": [100, -1]}},
        {"name": "Small", "size": [5, 10], "pivot": [1, 0.5], "LayoutElement": {"_minSize": [30, 0]}},
        {"name": "Inner", "size": [0, 10], "LayoutGroup": {"_direction": "Horizontal", "_fitsContent": true},
         "children": [{"size": [7, 7]}, {"size": [9, 7]}]}]})");
    Step();
    EXPECT_THAT(BoxOf("Page"), ElementsAre(4, 4, 100, 32));
    EXPECT_THAT(BoxOf("Small"), ElementsAre(106, 15, 30, 10));
    EXPECT_THAT(BoxOf("Inner"), ElementsAre(138, 15, 16, 10));
    EXPECT_EQ(row.LocalRect().Size().X, 158);

    row.Get<LayoutGroup>()->Padding = {};
    row.Find("Page")->Get<LayoutElement>()->Preferred.X = 640;
    Step();
    EXPECT_THAT(BoxOf("Page"), ElementsAre(0, 0, 640, 40));

    row.Get<LayoutGroup>()->SetEnabled(false);
    row.Find("Page")->SetActive(false);
    Step();
    EXPECT_EQ(BoxOf("Small")[0], 642);
}

}  // namespace
}  // namespace Engine
