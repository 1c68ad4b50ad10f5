#include "engine/canvas/Display.h"

#include "engine/canvas/Graphic.h"

namespace Engine {

void LayOutNow(SceneObject& object) {
    for (const auto& component : object.Components())
        if (component->IsSwitchedOn()) component->Guard([&] { component->ArrangeWidths(); });
    for (const auto& child : object.Children())
        if (child->IsActive()) LayOutNow(*child);
    for (const auto& component : object.Components())
        if (component->IsSwitchedOn()) component->Guard([&] { component->Arrange(); });
}

void Display::Compose(SceneObject& root) {
    LayOutNow(root);
    _elements.clear();
    Visual screen;
    screen.Clip = root.LocalRect();
    Add(root, screen);
    const auto sorting = [](const Seen& seen) { return seen.Visual.Sorting; };
    if (!std::ranges::is_sorted(_elements, {}, sorting)) std::ranges::stable_sort(_elements, {}, sorting);
}

void Display::Add(SceneObject& object, const Visual& above) {
    if (!object.IsActive()) return;
    Visual visual = above;
    visual.ToScreen = above.ToScreen * object.Placement.ToParent(above.Box);
    visual.Box = object.Placement.LocalRect(above.Box);
    for (const auto& component : object.Components())
        if (component->IsEnabled()) component->Affect(visual);
    for (const auto& component : object.Components())
        if (component->IsEnabled() && component->IsDrawn()) {
            auto* graphic = static_cast<Graphic*>(component.get());
            if (!graphic->ScreenBounds(visual).Overlap(visual.Clip).IsEmpty())
                _elements.emplace_back(graphic, visual).Visual.Tint = graphic->Tint();
        }
    for (const auto& child : object.Children()) Add(*child, visual);
}

const Seen* Display::FrontMost(Vector2 point) const {
    for (auto seen = _elements.rbegin(); seen != _elements.rend(); ++seen) {
        const Visual& visual = seen->Visual;
        if (seen->Element && seen->Element->IsEnabled() && seen->Element->CatchesPointer() && visual.CatchesPointer &&
            visual.Clip.Contains(point) && visual.Box.Contains(visual.ToScreen.Inverse(point)))
            return &*seen;
    }
    return nullptr;
}

}  // namespace Engine
