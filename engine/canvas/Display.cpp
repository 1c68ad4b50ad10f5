/*
 * Turns the object tree into a sorted list of visible elements. List lays out the tree first,
 * since Add reads the final placements, and then sorts what Add collected. Compose keeps the
 * result for FrontMost, while ElementsBelow returns its own.
 */
#include "engine/canvas/Display.h"

#include "engine/canvas/Graphic.h"

namespace Engine {

void LayOutNow(SceneObject& object) {
    // Widths are set before the children are visited and Arrange runs after them, so a parent
    // reads sizes that its children have already settled.
    for (const auto& component : object.Components())
        if (component->IsSwitchedOn()) component->Guard([&] { component->ArrangeWidths(); });
    for (const auto& child : object.Children())
        if (child->IsActive()) LayOutNow(*child);
    for (const auto& component : object.Components())
        if (component->IsSwitchedOn()) component->Guard([&] { component->Arrange(); });
}

namespace {

void Add(SceneObject& object, const Visual& above, std::vector<Seen>& elements) {
    if (!object.IsActive()) return;
    Visual visual = above;
    visual.ToScreen = above.ToScreen * object.Placement.ToParent(above.Box);
    visual.Box = object.Placement.LocalRect(above.Box);
    // All components affect the visual before any graphic is listed, so their order on the object
    // does not decide whether a graphic gets the effect.
    for (const auto& component : object.Components())
        if (component->IsEnabled()) component->Affect(visual);
    for (const auto& component : object.Components())
        if (component->IsEnabled() && component->IsDrawn()) {
            // The cast relies on IsDrawn being true for graphics alone.
            auto* graphic = static_cast<Graphic*>(component.get());
            if (!graphic->ScreenBounds(visual).Overlap(visual.Clip).IsEmpty())
                elements.emplace_back(graphic, visual).Visual.Tint = graphic->Tint();
        }
    for (const auto& child : object.Children()) Add(*child, visual, elements);
}

void List(SceneObject& object, const Visual& above, std::vector<Seen>& elements) {
    LayOutNow(object);
    elements.clear();
    Add(object, above, elements);
    const auto sorting = [](const Seen& seen) { return seen.Visual.Sorting; };
    // The sort must be stable: equal elements keep the order of the tree, parents before children.
    if (!std::ranges::is_sorted(elements, {}, sorting)) std::ranges::stable_sort(elements, {}, sorting);
}

}  // namespace

void Display::Compose(SceneObject& root) {
    Visual screen;
    screen.Clip = root.LocalRect();
    List(root, screen, _elements);
}

std::vector<Seen> Display::ElementsBelow(SceneObject& object) {
    // The clip stays at its default here, because an enabled camera with a target on the object
    // sets its own in Affect.
    Visual above;
    if (const SceneObject* parent = object.Parent()) {
        above.ToScreen = parent->ToScreen();
        above.Box = parent->LocalRect();
    }
    std::vector<Seen> elements;
    List(object, above, elements);
    return elements;
}

const Seen* Display::FrontMost(Vector2 point) const {
    for (auto seen = _elements.rbegin(); seen != _elements.rend(); ++seen) {
        const Visual& visual = seen->Visual;
        // The list dates from the last Compose, so an element may have been destroyed or disabled
        // since. Its box is tested in its own space, which keeps the hit exact for a rotated
        // element.
        if (seen->Element && seen->Element->IsEnabled() && seen->Element->CatchesPointer() && visual.CatchesPointer &&
            visual.Clip.Contains(point) && visual.Box.Contains(visual.ToScreen.Inverse(point)))
            return &*seen;
    }
    return nullptr;
}

}  // namespace Engine
