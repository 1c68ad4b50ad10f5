/*
 * Gives an object the width of the root canvas, through its own offsets or through its
 * LayoutElement. Both classes take the number from CanvasWidth and differ only in SetLayout, which
 * runs on enabling and again on start.
 */
#include "framework/ui/layout/ResizeableRectTransform.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/content/Registered.h"
#include "framework/core/Services.h"
#include "framework/core/utils/FloatExtensions.h"

namespace Tessane {

namespace {

const Registered<ResizeableRectTransform> registered;
const Registered<HorizontalScrolledScreen> registeredScreen;

constexpr float FALLBACK_WIDTH = 640;

// The tolerance lets an anchor pass that is off the middle by a rounding error.
bool IsInTheMiddle(Vector2 anchor) { return FloatExtensions::AlmostEquals(anchor.X, 0.5f, 0.01f); }

}  // namespace

Ref<Canvas> ResizeableRectTransform::RootCanvas() {
    // Only a canvas that was found is kept. After a failed search the next call looks again, and
    // logs again.
    if (_rootCanvas) return _rootCanvas;
    if (const Ref<Canvas> nearest = Object().GetAbove<Canvas>())
        _rootCanvas = &nearest->RootCanvas();
    else
        Services::Log().Error("Could not find root canvas.", {Object().Path()});
    return _rootCanvas;
}

std::optional<Rect> ResizeableRectTransform::CanvasRootRect() {
    const Ref<Canvas> canvas = RootCanvas();
    if (!canvas) return {};
    return canvas->Object().LocalRect();
}

float ResizeableRectTransform::CanvasWidth() {
    const std::optional<Rect> canvas = CanvasRootRect();
    return canvas ? canvas->Size().X : FALLBACK_WIDTH;
}

void ResizeableRectTransform::SetLayout() {
    // Offsets count from the anchors, so with both in the middle a canvas of 1080 gives -540 and
    // 540. The vertical offsets stay as they are.
    const float half = CanvasWidth() / 2;
    Placement& placement = Object().Placement;
    if (IsInTheMiddle(placement.AnchorMin) && IsInTheMiddle(placement.AnchorMax))
        placement.SetOffsets({-half, placement.OffsetMin().Y}, {half, placement.OffsetMax().Y});
    else
        Services::Log().Warning("Screen with that component have to got x anchor set to the middle", {}, this);
}

Ref<Engine::LayoutElement> HorizontalScrolledScreen::LayoutElement() const {
    return Object().Get<Engine::LayoutElement>();
}

void HorizontalScrolledScreen::SetLayout() {
    const float width = CanvasWidth();
    // Anchors are not checked here, since the layout group places the page.
    if (const auto element = LayoutElement()) element->Preferred.X = width;
}

}  // namespace Tessane
