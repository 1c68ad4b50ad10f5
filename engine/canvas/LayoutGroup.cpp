#include "engine/canvas/LayoutGroup.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<LayoutGroup> registered;

namespace {

using Axis = float Vector2::*;
constexpr Axis X = &Vector2::X, Y = &Vector2::Y;

template <class Action>
void ForEachActiveChild(const SceneObject& object, Action action) {
    for (const auto& child : object.Children())
        if (child->IsActive()) action(*child);
}

// Frees the child from the size of the group on one axis, and gives it the size that it asks for.
void TakeWantedSize(SceneObject& child, Axis axis) {
    Placement& place = child.Placement;
    place.AnchorMin.*axis = place.AnchorMax.*axis = axis == X ? 0 : 1;
    float wanted = place.Size.*axis;
    for (const auto& component : child.Components())
        if (component->IsSwitchedOn())
            if (const float preferred = component->PreferredSize().*axis; preferred >= 0) wanted = preferred;
    if (const auto element = child.Get<LayoutElement>(); element && element->IsSwitchedOn())
        wanted = std::max(element->Preferred.*axis >= 0 ? element->Preferred.*axis : wanted, element->Min.*axis);
    place.Size.*axis = std::max(wanted, 0.0f);
}

void KeepWithinPadding(Placement& place, Axis axis, float low, float high) {
    const bool isStretched = place.AnchorMin.*axis == 0 && place.AnchorMax.*axis == 1;
    if (!isStretched) return;
    place.Size.*axis = -low - high;
    place.Position.*axis = low + place.Size.*axis * place.Pivot.*axis;
}

void SetLeft(Placement& place, float left) { place.Position.X = left + place.Size.X * place.Pivot.X; }
void SetTop(Placement& place, float fromTop) { place.Position.Y = -fromTop - place.Size.Y * (1 - place.Pivot.Y); }

}  // namespace

void ReadValue(const Value& value, Padding& target) {
    const auto sides = Fields::Make<std::vector<float>>(value);
    if (sides.size() == 1)
        target = {sides[0], sides[0], sides[0], sides[0]};
    else if (sides.size() == 4)
        target = {sides[0], sides[1], sides[2], sides[3]};
    else
        Fault("expected [left, top, right, bottom]");
}

void LayoutGroup::ArrangeWidths() {
    ForEachActiveChild(Object(), [this](SceneObject& child) {
        Placement& place = child.Placement;
        switch (Direction) {
            case LayoutDirection::Vertical: KeepWithinPadding(place, X, Padding.Left, Padding.Right); break;
            case LayoutDirection::Horizontal: TakeWantedSize(child, X); break;
            case LayoutDirection::Grid:
                place.AnchorMin = place.AnchorMax = {0, 1};
                place.Size = CellSize;
                break;
        }
    });
}

void LayoutGroup::Arrange() {
    const bool isRow = Direction == LayoutDirection::Horizontal;
    const float content = isRow ? ArrangeRow() : Direction == LayoutDirection::Grid ? ArrangeGrid() : ArrangeColumn();
    if (!FitsContent) return;
    const Axis axis = isRow ? X : Y;
    const float padding = isRow ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;
    Placement& place = Object().Placement;
    const float betweenAnchors = Object().LocalRect().Size().*axis - place.Size.*axis;
    place.Size.*axis = content + padding - betweenAnchors;
}

float LayoutGroup::ArrangeColumn() {
    float next = 0, end = 0;
    ForEachActiveChild(Object(), [&](SceneObject& child) {
        TakeWantedSize(child, Y);
        SetTop(child.Placement, Padding.Top + next);
        end = next + child.Placement.Size.Y;
        next = end + Spacing;
    });
    return end;
}

float LayoutGroup::ArrangeRow() {
    float next = 0, end = 0;
    ForEachActiveChild(Object(), [&](SceneObject& child) {
        TakeWantedSize(child, X);  // again: a group in the child may have fitted it to its content since
        SetLeft(child.Placement, Padding.Left + next);
        KeepWithinPadding(child.Placement, Y, Padding.Bottom, Padding.Top);
        end = next + child.Placement.Size.X;
        next = end + Spacing;
    });
    return end;
}

float LayoutGroup::ArrangeGrid() {
    constexpr float tolerance = 0.01f;  // cells that fit exactly must not wrap by a rounding error
    const float room = Object().LocalRect().Size().X - Padding.Left - Padding.Right;
    Vector2 next;
    float end = 0;
    std::vector<Placement*> row;
    const auto endRow = [&] {
        if (CentersRows)
            for (Placement* cell : row) cell->Position.X += (room - (next.X - Spacing)) / 2;
        row.clear();
    };
    ForEachActiveChild(Object(), [&](SceneObject& child) {
        if (next.X > 0 && next.X + CellSize.X > room + tolerance) {
            endRow();
            next = {0, end + Spacing};
        }
        row.push_back(&child.Placement);
        child.Placement.Size = CellSize;
        SetLeft(child.Placement, Padding.Left + next.X);
        SetTop(child.Placement, Padding.Top + next.Y);
        next.X += CellSize.X + Spacing;
        end = next.Y + CellSize.Y;
    });
    endRow();
    return end;
}

}  // namespace Engine
