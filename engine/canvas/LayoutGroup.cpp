/*
 * Places the active children of an object in a column, a row or a grid. LayOutNow calls
 * ArrangeWidths before the children lay themselves out and Arrange afterwards, when their sizes
 * are known. Arrange then positions them, measures the content and, if asked, fits the group's own
 * size to it, which the group above reads in turn.
 */
#include "engine/canvas/LayoutGroup.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<LayoutGroup> registered;

namespace {

using Axis = float Vector2::*;
constexpr Axis X = &Vector2::X, Y = &Vector2::Y;

// A switched-off element counts as none, so its wishes and its IgnoresLayout have no effect.
Ref<LayoutElement> ElementOf(const SceneObject& child) {
    const auto element = child.Get<LayoutElement>();
    return element && element->IsSwitchedOn() ? element : nullptr;
}

template <class Action>
void ForEachMember(const SceneObject& group, Action action) {
    for (const auto& child : group.Children())
        if (child->IsActive())
            if (const auto element = ElementOf(*child); !element || !element->IgnoresLayout) action(*child);
}

// The last component with a preference of zero or more wins, an element's own preference replaces
// it, and the minimum is a floor. A text that prefers 25 under an element with preference -1 and
// minimum 40 gets 40.
float WantedSize(const SceneObject& child, Axis axis, float withoutWish) {
    float wanted = withoutWish;
    for (const auto& component : child.Components())
        if (component->IsSwitchedOn())
            if (const float preferred = component->PreferredSize().*axis; preferred >= 0) wanted = preferred;
    if (const auto element = ElementOf(child))
        wanted = std::max(element->Preferred.*axis >= 0 ? element->Preferred.*axis : wanted, element->Min.*axis);
    return std::max(wanted, 0.0f);
}

// Frees the child from the size of the group on one axis, and gives it the size that it asks for.
void TakeWantedSize(SceneObject& child, Axis axis) {
    Placement& place = child.Placement;
    // With both anchors on one point, the left or the top edge, Size is the length itself and no
    // longer a difference from the parent's.
    place.AnchorMin.*axis = place.AnchorMax.*axis = axis == X ? 0 : 1;
    place.Size.*axis = WantedSize(child, axis, place.Size.*axis);
}

void Resize(SceneObject& object, Axis axis, float length) {
    // Size is added to the span between the anchors. Stretched over 300 with Size -20, the object
    // is 280 long; to make it 100, Size becomes -200.
    const float betweenAnchors = object.LocalRect().Size().*axis - object.Placement.Size.*axis;
    object.Placement.Size.*axis = length - betweenAnchors;
}

void KeepWithinPadding(Placement& place, Axis axis, float low, float high) {
    const bool isStretched = place.AnchorMin.*axis == 0 && place.AnchorMax.*axis == 1;
    if (!isStretched) return;
    // With 10 and 30 as padding and the pivot at 0.5, Size is -40 and Position -10, which leaves
    // exactly 10 and 30 free at the ends. Children that are not fully stretched are left as they
    // are.
    place.Size.*axis = -low - high;
    place.Position.*axis = low + place.Size.*axis * place.Pivot.*axis;
}

// Such a child takes neither length nor spacing, so an empty group leaves no gap in a row or
// column.
bool IsEmptyGroup(const SceneObject& child, Axis axis) {
    return child.Placement.Size.*axis == 0 && child.Get<LayoutGroup>();
}

void SetLeft(Placement& place, float left) { place.Position.X = left + place.Size.X * place.Pivot.X; }
// Y grows upwards and Position places the pivot: 30 from the top, with height 40 and pivot 0.5,
// gives -50. The child must be anchored to the top edge.
void SetTop(Placement& place, float fromTop) { place.Position.Y = -fromTop - place.Size.Y * (1 - place.Pivot.Y); }

}  // namespace

void ReadValue(const Value& value, Padding& target) {
    // A single number in the list serves all four sides; any other count but four is a fault.
    const auto sides = Fields::Make<std::vector<float>>(value);
    if (sides.size() == 1)
        target = {sides[0], sides[0], sides[0], sides[0]};
    else if (sides.size() == 4)
        target = {sides[0], sides[1], sides[2], sides[3]};
    else
        Fault("expected [left, top, right, bottom]");
}

void LayoutGroup::ArrangeWidths() {
    ForEachMember(Object(), [this](SceneObject& child) {
        Placement& place = child.Placement;
        switch (Direction) {
            case LayoutDirection::Vertical: KeepWithinPadding(place, X, Padding.Left, Padding.Right); break;
            case LayoutDirection::Horizontal: TakeWantedSize(child, X); break;
            case LayoutDirection::Grid:
                // Anchors every cell to the top left corner, from which ArrangeGrid measures.
                place.AnchorMin = place.AnchorMax = {0, 1};
                place.Size = CellSize;
                break;
        }
    });
}

void LayoutGroup::Arrange() {
    const bool isRow = Direction == LayoutDirection::Horizontal;
    const float content = isRow ? ArrangeRow() : Direction == LayoutDirection::Grid ? ArrangeGrid() : ArrangeColumn();
    const Vector2 padding{Padding.Left + Padding.Right, Padding.Top + Padding.Bottom};
    const Axis along = isRow ? X : Y;
    // Fits the width of a row, but the height of a column or grid.
    if (FitsContent) Resize(Object(), along, content + padding.*along);
    if (FitsTallestChild && isRow) Resize(Object(), Y, ArrangeHeightsInRow() + padding.Y);
}

float LayoutGroup::ArrangeColumn() {
    float next = 0, end = 0;
    ForEachMember(Object(), [&](SceneObject& child) {
        TakeWantedSize(child, Y);
        SetTop(child.Placement, Padding.Top + next);
        if (IsEmptyGroup(child, Y)) return;
        // The end leaves out the spacing after the last child: heights 20 and 30 with spacing 5
        // give 55.
        end = next + child.Placement.Size.Y;
        next = end + Spacing;
    });
    return end;
}

float LayoutGroup::ArrangeRow() {
    float next = 0, end = 0;
    ForEachMember(Object(), [&](SceneObject& child) {
        TakeWantedSize(child, X);  // again: a group in the child may have fitted it to its content since
        SetLeft(child.Placement, Padding.Left + next);
        // The low end of the Y axis is the bottom, so the bottom padding comes first.
        KeepWithinPadding(child.Placement, Y, Padding.Bottom, Padding.Top);
        if (IsEmptyGroup(child, X)) return;
        end = next + child.Placement.Size.X;
        next = end + Spacing;
    });
    return end;
}

// A stretched child follows the row, so only its wish counts.
float LayoutGroup::ArrangeHeightsInRow() {
    float tallest = 0;
    ForEachMember(Object(), [&](SceneObject& child) {
        Placement& place = child.Placement;
        const bool isStretched = place.AnchorMin.Y != place.AnchorMax.Y;
        // The current height of a stretched child is only a difference from the row's, so it must
        // not stand in for a missing wish.
        const float height = WantedSize(child, Y, isStretched ? 0 : place.Size.Y);
        if (!isStretched) place.Size.Y = height;
        tallest = std::max(tallest, height);
    });
    return tallest;
}

float LayoutGroup::ArrangeGrid() {
    constexpr float tolerance = 0.01f;  // cells that fit exactly must not wrap by a rounding error
    const float room = Object().LocalRect().Size().X - Padding.Left - Padding.Right;
    Vector2 next;
    float end = 0;
    std::vector<Placement*> row;
    const auto endRow = [&] {
        // The last spacing does not belong to the row: two cells of 100 with spacing 10 take 210,
        // and in a room of 320 they move by 55. This needs next.X as it stands before the wrap
        // resets it.
        if (CentersRows)
            for (Placement* cell : row) cell->Position.X += (room - (next.X - Spacing)) / 2;
        row.clear();
    };
    ForEachMember(Object(), [&](SceneObject& child) {
        // In a room of 320, cells of 100 with spacing 10 start at 0, 110 and 220, and the fourth
        // wraps. The test for next.X lets a cell wider than the room stay first in its row instead
        // of wrapping again.
        if (next.X > 0 && next.X + CellSize.X > room + tolerance) {
            endRow();
            next = {0, end + Spacing};
        }
        row.push_back(&child.Placement);
        // Set again, because a group in the child may have resized it since ArrangeWidths.
        child.Placement.Size = CellSize;
        SetLeft(child.Placement, Padding.Left + next.X);
        SetTop(child.Placement, Padding.Top + next.Y);
        next.X += CellSize.X + Spacing;
        end = next.Y + CellSize.Y;
    });
    // No wrap follows the last row, so it is centred here.
    endRow();
    return end;
}

}  // namespace Engine
