/*
 * Checks lists that build their rows from templates: how rows are reused, what happens when a
 * callback changes the list it is called from, and where a scrolled list stands afterwards. A
 * small row component keeps the number it was set up with, so the children can be read back as one
 * string and compared. Refs to earlier rows show whether an object was reused or destroyed.
 */
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/input/ScrollRect.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"
#include "framework/ui/templates/ResourceManager.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// -1 marks a row that was never set up. NumberAtWaking keeps the number as it was in OnWake, which
// tells whether Setup ran before it.
struct NumberedRow : Component {
    void Setup(int number) { Number = number; }
    void OnWake() override { NumberAtWaking = Number; }
    int Number = -1, NumberAtWaking = -1;
};
// Lets the JSON templates below name the component.
const Registered<NumberedRow> registered;

constexpr auto ByIndex = [](NumberedRow& row, int index) { row.Setup(index); };

using Rows = std::vector<Ref<NumberedRow>>;

// "Gift0 Note1": the children as they stand, each with its number.
std::string Shown(const Component& list) {
    std::string text;
    for (const auto& row : list.Object().GetAll<NumberedRow>())
        text += (text.empty() ? "" : " ") + row->Object().Name + std::to_string(row->Number) +
                (row->IsEnabled() ? "" : "(off)");
    return text;
}

// The Refs outlive the rows and turn empty when a row is destroyed, so tests can keep them over a
// rebuild.
Rows RowsOf(const SlotList& list) {
    Rows rows;
    list.ExecuteOnEach([&](NumberedRow& row) { rows.push_back(&row); });
    return rows;
}

class SlotsTest : public FrameworkTest {
protected:
    Slots& Plain() {
        return *Show(R"({ "Slots": { "_slotTemplate": { "NumberedRow": {}, "name": "R" } } })").Get<Slots>();
    }

    // Rows of 42 and gaps of 8 in a view of 200.
    ScrolledSlots& Chat(const std::string& fields = R"("_scrollOnNewElements": true)") {
        SceneObject& list = Show(R"({ "use": "Widgets/List", "size": [200, 200], "ScrolledSlots": { )" + fields +
                                 R"(, "_slotTemplate": { "size": [100, 42], "NumberedRow": {} } } })");
        _view = list.Get<ScrollRect>();
        return *list.Get<ScrolledSlots>();
    }
    // 0 when the content ends at the lower edge of the view, and larger the further its end lies
    // below that edge.
    float DistanceFromEnd() { return _view->Object().WorldBounds().Min.Y - _view->Content()->WorldBounds().Min.Y; }
    void ScrollUp(float distance) {
        // Starts from the very end, so that the distance is exact wherever the view stood before.
        _view->SetVerticalNormalizedPosition(0);
        _view->Content()->Placement.Position.Y -= distance;
    }

    Ref<ScrollRect> _view;
};

// Whoever accepts an application with a double tap accepts one.
TEST_F(SlotsTest, ARowThatMovesUpIsNotPressedByTheSecondOfTwoQuickTaps) {
    for (const bool losesRow : {false, true}) {
        // Keeps the taps of the last round from counting as quick ones before these.
        StepSeconds(1);
        SceneObject& list = Show(R"({ "LayoutGroup": {}, "Slots": { "_slotTemplate": {
            "size": [200, 100], "NumberedRow": {}, "use": "Widgets/Button" } } })");
        Slots& slots = *list.Get<Slots>();
        slots.RebuildSlots(2, ByIndex);
        int presses = 0;
        // The first row is reused by the rebuild, so the listener stays attached. When a row is
        // lost, that object stands for the next entry and the second tap must not press it; when
        // the count stays at two, both taps count.
        _owner.Listen(RowsOf(slots)[0]->Object().Get<Button>()->OnClick, [&] {
            ++presses;
            slots.RebuildSlots(losesRow ? 1 : 2, ByIndex);
        });
        for (int taps = 0; taps < 2; ++taps) Tap(RowsOf(slots)[0]->Object());
        EXPECT_EQ(presses, losesRow ? 1 : 2);
        list.Destroy();
    }
}

TEST_F(SlotsTest, ReusesRowsAndSetsNewOnesUpBeforeTheyWake) {
    Slots& slots = Plain();
    int copies = 0;
    _owner.Listen(ResourceManager::GetInstance()->AfterInstantiate, [&] { ++copies; });
    slots.RebuildSlots(5, ByIndex);
    const Rows five = RowsOf(slots);

    slots.RebuildSlots(3, ByIndex);
    // The surplus rows are destroyed, not kept for later.
    EXPECT_FALSE(five[3] || five[4]);
    // A row that was switched off from outside is reused all the same.
    five[1]->Object().SetActive(false);
    // This form makes one row for each element and hands it to the member function.
    slots.RebuildSlots(std::vector{7, 8, 9, 10}, &NumberedRow::Setup);
    EXPECT_EQ(Shown(slots), "R7 R8 R9 R10");
    EXPECT_THAT(RowsOf(slots), ElementsAre(five[0], five[1], five[2], testing::_));
    EXPECT_EQ(RowsOf(slots)[3]->NumberAtWaking, 10);
    // Five copies for the first rebuild and one for the fourth row of the last; shrinking to three
    // made none.
    EXPECT_EQ(copies, 6);

    // A row destroyed behind the back of the list is replaced in the next rebuild.
    five[0]->Object().Destroy();
    slots.RebuildSlots(4, ByIndex);
    EXPECT_EQ(Shown(slots), "R0 R1 R2 R3");
    // Without a setup function the list is emptied, as it is by a negative count.
    slots.RebuildSlots(7, nullptr);
    EXPECT_EQ(Shown(slots), "");
    slots.RebuildSlots(2, ByIndex);
    slots.RebuildSlots(-1, ByIndex);
    EXPECT_EQ(Shown(slots), "");
}

TEST_F(SlotsTest, ARowMayRebuildOrDestroyItsList) {
    Slots& slots = Plain();
    // The inner rebuild runs during the setup of the second of four rows, with no row, fewer and
    // more than the outer one. Its result stands and the outer one gives up, so no 100 is left
    // over.
    for (const auto& [inner, expected] : {std::pair{0, ""}, {1, "R0"}, {5, "R0 R1 R2 R3 R4"}}) {
        slots.RebuildSlots(4, [&, inner = inner](NumberedRow& row, int index) {
            row.Setup(100);
            if (index == 1) slots.RebuildSlots(inner, ByIndex);
        });
        EXPECT_EQ(Shown(slots), expected);
        Step();
    }
    int calls = 0;
    // The list has five rows here. The first call cuts it to two, so the visit goes on to the
    // second row and skips those that are gone.
    slots.ExecuteOnEach([&](NumberedRow&) { ++calls, slots.RebuildSlots(2, ByIndex); });
    EXPECT_EQ(calls, 2);

    calls = 0;
    // Once the list is destroyed, the remaining three rows are not set up.
    slots.RebuildSlots(4, [&](NumberedRow&, int) { ++calls, slots.Object().Destroy(); });
    EXPECT_EQ(calls, 1);
    Step();
}

TEST_F(SlotsTest, ABadTemplateIsToldAndAMissingListIsNot) {
    Slots& wrong = *Show(R"({ "Slots": { "_slotTemplate": { "name": "Bare" } } })").Get<Slots>();
    wrong.RebuildSlots(2, ByIndex);
    // One problem for each of the two rows, and the unusable copies do not stay as children.
    EXPECT_THAT(Problems(), AllOf(SizeIs(2), Each(HasSubstr("NumberedRow, it's: SceneObject"))));
    EXPECT_THAT(wrong.Object().Children(), IsEmpty());

    Show(R"({ "Slots": {} })").Get<Slots>()->RebuildSlots(1, ByIndex);
    EXPECT_THAT(Problems(), testing::Contains(HasSubstr("cannot instantiate slot of type Tessane::")));

    // A call through an empty Ref has to pass without a crash, for all three kinds of list.
    Ref<Slots>()->RebuildSlots(1, ByIndex);
    Ref<ScrolledSlots>()->RebuildSlots(1, ByIndex);
    Ref<SlotsWithDifferentTemplates>()->RebuildSlots(1, ByIndex, nullptr);
}

TEST_F(SlotsTest, AnotherChildStaysBehindItsRow) {
    Slots& slots = Plain();
    SceneObject& mark = slots.Object().AddChild("Mark");
    // Gives the mark a number only so that Shown lists it; it is not one of the rows.
    mark.Add<NumberedRow>().Number = 9;
    slots.PlaceAfter(&mark, 2);
    // The wanted place is remembered: with one row the mark stands at the end, and with four it is
    // behind the second again.
    const std::pair<int, const char*> rebuilds[] = {{3, "R0 R1 Mark9 R2"}, {1, "R0 Mark9"}, {4, "R0 R1 Mark9 R2 R3"}};
    for (const auto& [count, expected] : rebuilds) {
        slots.RebuildSlots(count, ByIndex);
        EXPECT_EQ(Shown(slots), expected);
    }
    slots.PlaceAfter(&mark, 3);
    EXPECT_EQ(Shown(slots), "R0 R1 R2 Mark9 R3");
    // 0 puts it before the first row.
    slots.PlaceAfter(&mark, 0);
    EXPECT_EQ(Shown(slots), "Mark9 R0 R1 R2 R3");
}

TEST_F(SlotsTest, RowsOfOneClassAreReusedByTheirTemplate) {
    auto& slots = *Show(R"({ "SlotsWithDifferentTemplates": {} })").Get<SlotsWithDifferentTemplates>();
    const std::map<char, Template> templates{{'A', Template::Parse("A", R"({ "name": "A", "NumberedRow": {} })")},
                                             {'B', Template::Parse("B", R"({ "name": "B", "NumberedRow": {} })")},
                                             {'?', Template::Parse("Bare", "{}")},
                                             {'-', {}}};
    // Each letter picks the template of one row. "?" has no NumberedRow and "-" is no template at
    // all.
    const auto rebuild = [&](std::string kinds) {
        slots.RebuildSlots(kinds.size(), ByIndex, [&](int index) { return templates.at(kinds[index]); });
        return Shown(slots);
    };
    EXPECT_EQ(rebuild("BA"), "B0 A1");
    const Rows before = RowsOf(slots);
    EXPECT_EQ(rebuild("ABA"), "A0 B1 A2");
    // Rows are matched by template and not by position: the first A takes over the old second row,
    // B the old first, and the second A is new.
    EXPECT_THAT(RowsOf(slots), ElementsAre(before[1], before[0], testing::_));

    // Rows that cannot be made are left out, but the others keep the index they were asked with.
    EXPECT_EQ(rebuild("?B-BA"), "B1 B3 A4");
    EXPECT_THAT(Problems(),
                ElementsAre(HasSubstr("created slot is not of type"), HasSubstr("provided template is null")));
    slots.RebuildSlots(1, ByIndex, nullptr);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("provided template is null")));
    EXPECT_EQ(Shown(slots), "");
}

TEST_F(SlotsTest, AChatFollowsOnlyAReaderNearItsEnd) {
    const struct {
        std::string Fields;
        float Before;
        int Rows;
        // A new row adds 42 + 8 = 50. From 4 the list follows to 0; from 30 it stays with the
        // reader, whose distance grows to 80. Without a new row the 4 remains, a maximum of -1
        // sets no limit, and with scrolling off 0 becomes 50.
        float After;
    } cases[] = {{R"("_scrollOnNewElements": true)", 4, 21, 0},
                 {R"("_scrollOnNewElements": true)", 30, 21, 80},
                 {R"("_scrollOnNewElements": true)", 4, 20, 4},
                 {R"("_scrollOnNewElements": true, "_scrollWhenDistanceMax": -1)", 300, 21, 0},
                 {R"("_scrollOnNewElements": false)", 0, 21, 50}};
    for (const auto& c : cases) {
        ScrolledSlots& chat = Chat(c.Fields);
        chat.RebuildSlots(20, ByIndex);
        StepFrames(3);
        ScrollUp(c.Before);
        chat.RebuildSlots(c.Rows, ByIndex);
        StepFrames(3);
        EXPECT_NEAR(DistanceFromEnd(), c.After, 0.1) << c.Fields << ", from " << c.Before;
    }
}

TEST_F(SlotsTest, AChatStaysAtItsEndWhileRowsGrowForTwoFrames) {
    ScrolledSlots& chat = Chat();
    chat.RebuildSlots(20, ByIndex);
    // Holds already in the frame of the rebuild, before any step.
    EXPECT_NEAR(DistanceFromEnd(), 0, 0.1);
    // The last row grows by 30 before each step. The list follows twice, and the third time the
    // added 30 stay below the edge.
    for (const float expected : {0, 0, 30}) {
        RowsOf(chat).back()->Object().Placement.Size.Y += 30;
        Step();
        EXPECT_NEAR(DistanceFromEnd(), expected, 0.1);
    }
}

TEST_F(SlotsTest, ScrollToCentresARowThatIsNewInThisFrame) {
    ScrolledSlots& list = Chat(R"("_scrollOnNewElements": false)");
    list.RebuildSlots(20, ByIndex);
    // -1 and 20 lie outside the twenty rows and are ignored, so row 12 stays in the centre.
    for (const int index : {12, -1, 20}) {
        list.ScrollTo(index);
        Step();
        EXPECT_NEAR(RowsOf(list)[12]->Object().WorldPosition().Y, 0, 0.1) << index;
    }
    // The last row cannot be centred without scrolling past the content, so the list stops at its
    // end.
    list.ScrollTo(19);
    EXPECT_NEAR(DistanceFromEnd(), 0, 0.1);
}

}  // namespace
}  // namespace Tessane
