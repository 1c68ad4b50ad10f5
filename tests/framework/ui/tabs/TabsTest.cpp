/*
 * Builds a tab view from JSON, drives it by calls, taps and drags, and checks the underlined
 * button, the states of the switches and the indexes reported by the change event. ShowTabs comes
 * first in a test, because it fills _tabs and _view, which the other helpers read. A tab has two
 * numbers here, its own index and its position in the _tabs list: the event carries the index, the
 * Changed switch takes the position.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/tabs/TabsViewConstant.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class RefusingTab : public TabInstance {
    int Index() const override { return 1; }
    bool CanGetSelected() const override { return false; }
};
const Registered<RefusingTab> registered;

// The tabs A, B and C have the indexes 2, 0 and 1; C refuses to be selected.
class TabsTest : public FrameworkTest {
protected:
    // Listening and the early choice come before the two frames are stepped, so that nothing the
    // view reports while starting is missed and the choice is there before its default.
    void ShowTabs(const std::string& widget, const std::string& viewClass, bool isPaged,
                  std::optional<int> chosenBeforeStart = {}) {
        const std::string tabs = R"([
            { "name": "A", "size": [640, 400], "MultiSwitchGameObjectActive": {},
              "TabInstanceGeneric": { "_index": 2, "_visibleSwitch": "A" } },
            { "name": "B", "size": [640, 400], "MultiSwitchGameObjectActive": {},
              "TabInstanceGeneric": { "_index": 0, "_visibleSwitch": "B" } },
            { "name": "C", "size": [640, 400], "RefusingTab": {} }])";
        const std::string area =
            isPaged ? R"({ "name": "TabPages", "children": [{ "name": "PageRow", "children": )" + tabs + "}] }"
                    : R"({ "name": "TabArea", "children": )" + tabs + "}";
        // The json delimiter is needed because SetState(9) is followed by a quote, which would end
        // a plain raw string.
        _tabs = &Show(R"({ "use": ")" + widget + R"(", ")" + viewClass + R"json(": { "_tabChangedSwitch": "Changed" },
            "TabViewGenericButtonSet": { "_buttons": ["ToA", "ToB", "ToC"] },
            "TabsViewGenericTabSet": { "_tabs": ["A", "B", "C"] },
            "children": [
              { "name": "Changed", "MultiSwitchGameObjectActive": {} },
              { "name": "Marked", "MultiSwitchGameObjectActive": {} },
              { "name": "TabButtons", "children": [
                { "name": "ToA", "use": "Widgets/TabButton",
                  "TabButtonGeneric": { "_index": 2, "_buttonSelectedEvent": "Marked.SetState(9)" } },
                { "name": "ToB", "use": "Widgets/TabButton", "TabButtonGeneric": { "_index": 0 } },
                { "name": "ToC", "use": "Widgets/TabButton", "TabButtonGeneric": { "_index": 1 } }] }, )json" +
                      area + "] }");
        _view = _tabs->Get<TabsViewConstant>();
        _owner.Listen(_view->TabChangedEvent, [this](int index) { _told.push_back(index); });
        if (chosenBeforeStart) _view->SwitchToTab(*chosenBeforeStart, true);
        StepFrames(2);
    }
    int StateOf(std::string_view name) const { return _tabs->Find(name)->Get<MultiSwitch>()->State(); }
    // Reads the buttons, not the tabs. Two underlined buttons would give "AB" and none an empty
    // string, so comparing with one letter also proves the others are off.
    std::string Selected() const {
        std::string names;
        for (const std::string name : {"A", "B", "C"})
            if (_tabs->Find("To" + name)->Find("Underline")->IsActive()) names += name;
        return names;
    }

    Ref<SceneObject> _tabs;
    Ref<TabsViewConstant> _view;
    std::vector<int> _told;
};

TEST_F(TabsTest, FixedTabsShowTheChosenOneAndTellTheSwitchItsPosition) {
    ShowTabs("Widgets/FixedTabs", "TabsViewConstantNoScroll", false);
    EXPECT_EQ(Selected(), "B");
    // B is second in the list, so Changed holds 1 although B's index is 0.
    EXPECT_THAT((std::array{StateOf("A"), StateOf("B"), StateOf("Changed"), StateOf("Marked")}),
                ElementsAre(0, 1, 1, MultiSwitch::NoState));

    Tap(*_tabs->Find("ToA"));
    // C refuses quietly, while the unknown index 7 is reported. Neither call moves the selection
    // away from A.
    EXPECT_FALSE(_view->SwitchToTab(1, false));
    EXPECT_THAT(Problems(), IsEmpty());
    EXPECT_FALSE(_view->SwitchToTab(7, false));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("could not find tab with given index")));
    EXPECT_THAT(Log(), testing::Contains(HasSubstr("Index: 7")));

    EXPECT_EQ(Selected(), "A");
    EXPECT_THAT((std::array{StateOf("A"), StateOf("B"), StateOf("Changed"), StateOf("Marked")}),
                ElementsAre(1, 0, 0, 9));
    EXPECT_THAT(_told, IsEmpty());
}

TEST_F(TabsTest, TheDefaultTabDoesNotUndoAnEarlierChoice) {
    ShowTabs("Widgets/FixedTabs", "TabsViewConstantNoScroll", false, 2);
    EXPECT_EQ(Selected(), "A");
    // In the paged view C can be chosen although its CanGetSelected returns false.
    ShowTabs("Widgets/Tabs", "TabsViewConstantScrollable", true, 1);
    EXPECT_EQ(Selected(), "C");
    EXPECT_NEAR(_tabs->Find("C")->WorldPosition().X, 0, 0.5);
}

TEST_F(TabsTest, ButtonsFollowThePagesWhichAreLockedFromTheDragToTheEndOfTheSnap) {
    ShowTabs("Widgets/Tabs", "TabsViewConstantScrollable", true);
    const auto isUnlocked = [&] { return CanvasGroup::AllowInteraction(*_tabs->Find("B")); };
    EXPECT_EQ(Selected(), "B");

    // Drags 400 to the right over pages 640 wide, more than half a page, which brings in A. The
    // underline moves before the release.
    Press({-200, 0});
    MovePointer({200, 0}, 30);
    EXPECT_EQ(Selected(), "A");
    Release();
    EXPECT_FALSE(isUnlocked());
    StepSeconds(0.3);
    EXPECT_TRUE(isUnlocked());
    // The drag leaves the switch at B's position 1; A's would be 0.
    EXPECT_EQ(StateOf("Changed"), 1);

    // The tap overtakes this switch back to B, so 0 is not reported a second time.
    EXPECT_TRUE(_view->SwitchToTab(0, false));
    Tap(*_tabs->Find("ToC"));
    StepSeconds(0.3);
    EXPECT_EQ(Selected(), "C");
    EXPECT_EQ(StateOf("Changed"), 2);
    EXPECT_NEAR(_tabs->Find("C")->WorldPosition().X, 0, 0.01);
    EXPECT_THAT(_told, ElementsAre(0, 2, 1));
}

TEST_F(TabsTest, PagesThatAreClosedUnderTheFingerComeBackUnlocked) {
    ShowTabs("Widgets/Tabs", "TabsViewConstantScrollable", true);
    Press({0, 0});
    MovePointer({100, 0}, 30);
    // The finger is lifted while the pages are off, so the lock taken by the drag has to be undone
    // without an ordinary release. 100 is less than half of 640, so B returns to the centre.
    _tabs->SetActive(false);
    Release();
    _tabs->SetActive(true);
    StepSeconds(0.3);
    EXPECT_TRUE(CanvasGroup::AllowInteraction(*_tabs->Find("B")));
    EXPECT_NEAR(_tabs->Find("B")->WorldPosition().X, 0, 0.01);
}

}  // namespace
}  // namespace Tessane
