#pragma once
#include "engine/canvas/Display.h"

namespace Engine {

// The outermost one is the root of the screens: its template stretches it over the window. One further down can lift
// its part of the screen out of the order of the tree.
class Canvas : public Component {
public:
    Canvas& RootCanvas();  // the outermost one above it, or itself

    void Affect(Visual& visual) const override;

    // When it overrides, the layer and then the order place it. Among equals the tree decides.
    bool OverrideSorting = Field("_overrideSorting", false);
    Engine::SortingLayer SortingLayer = Field("_sortingLayer", Engine::SortingLayer::Default);
    int SortingOrder = Field("_sortingOrder", 0);
};

}  // namespace Engine
