// Pages as wide as the screen, whatever its shape. They measure when they are enabled and when they start.
#pragma once
#include "engine/scene/Component.h"

#include <optional>

namespace Tessane {

// Makes its object as wide as the root canvas, centred on its anchors. Those must lie in the middle of the parent.
class ResizeableRectTransform : public Component {
public:
    Ref<Canvas> RootCanvas();  // missing, with an Error, when there is no canvas above
    std::optional<Rect> CanvasRootRect();
    virtual void SetLayout();

protected:
    void OnEnable() override { SetLayout(); }
    void OnStart() override { SetLayout(); }
    float CanvasWidth();

private:
    Ref<Canvas> _rootCanvas;
};

// The same for a page that a horizontal layout group places: sets the preferred width of its LayoutElement.
class HorizontalScrolledScreen : public ResizeableRectTransform {
public:
    Ref<Engine::LayoutElement> LayoutElement() const;
    void SetLayout() override;
};

}  // namespace Tessane
