/*
 * Turns the device's safe area into two pairs of anchors and raises SafeAreaChangedEvent with
 * them. Refresh takes the area in pixels, adds the offsets, divides by the canvas size, moves
 * ignored sides to the edges and derives the way back out. `_current` is set before the event is
 * raised, so a listener that asks the manager gets the new areas.
 */
#include "framework/ui/layout/SafeAreaManager.h"

#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "framework/core/Services.h"

#include <fmt/format.h>
#include <utility>

namespace Tessane {

namespace {

const Registered<SafeAreaManager> registered;

// Where `inner` lies in `outer`, as anchors.
Rect AsAnchors(const Rect& inner, const Rect& outer) {
    // Without a size there is nothing to divide by; the whole of `outer` counts.
    if (outer.IsEmpty()) return {{0, 0}, {1, 1}};
    const auto share = [&](Vector2 point) {
        // Shares may leave the range from 0 to 1: seen from a safe area between 0.1 and 0.9, the
        // screen runs from -0.125 to 1.125.
        return Vector2{(point.X - outer.Min.X) / outer.Size().X, (point.Y - outer.Min.Y) / outer.Size().Y};
    };
    return {share(inner.Min), share(inner.Max)};
}

// The exact comparison with 0 relies on GetSafeArea's whole pixels.
float OffsetOfSide(float distanceFromEdge, int offset) { return distanceFromEdge == 0 ? 0 : offset; }

}  // namespace

Ref<SafeAreaManager> SafeAreaManager::Get() {
    const Ref<SafeAreaManager> manager = Scene::Current().FindFirst<SafeAreaManager>();
    return manager && manager->HasWoken() ? manager : nullptr;
}

Rect SafeAreaManager::GetSafeArea() {
    // Whole pixels, or an error of the conversion would part a side from the edge that it touches.
    const auto toPixels = [&window = Window::Current()](Vector2 point) {
        // The device's points count from the middle: with 1000 pixels and a scale of 2, -250
        // becomes pixel 0.
        const Vector2 pixels = window.CanvasPixelSize() * 0.5f + point * window.Scale();
        return Vector2{static_cast<float>(std::lround(pixels.X)), static_cast<float>(std::lround(pixels.Y))};
    };
    const Rect area = Device::Current().SafeArea();
    return {toPixels(area.Min), toPixels(area.Max)};
}

void SafeAreaManager::Refresh() {
    const Rect raw = GetSafeArea();
    if (std::exchange(_lastRawSafeArea, raw) == raw) return;

    const Vector2 screen = Window::Current().CanvasPixelSize();
    Rect safe = AsAnchors(WithOffsets(raw, screen), {{}, screen});
    AdjustMargins(safe.Min, safe.Max);
    // The way back counts in shares of the safe area, not of the screen, or a strip would stay bare at the notch.
    _current = {safe, AsAnchors({{0, 0}, {1, 1}}, safe)};

    SafeAreaChangedEvent(_current);
    Services::Log().Info(
        fmt::format("New safe area applied. Safe Area: x1={}, y1={}, x2={}, y2={}, original screen size: w={}, h={}",
                    safe.Min.X, safe.Min.Y, safe.Max.X, safe.Max.Y, screen.X, screen.Y));
}

Rect SafeAreaManager::WithOffsets(Rect area, Vector2 screen) const {
    // With an offset of 10, a left side cut off at 90 moves to 100, while one at 0 stays there.
    area.Min += {OffsetOfSide(area.Min.X, _leftMarginOffset), OffsetOfSide(area.Min.Y, _bottomMarginOffset)};
    area.Max -= {OffsetOfSide(screen.X - area.Max.X, _rightMarginOffset),
                 OffsetOfSide(screen.Y - area.Max.Y, _topMarginOffset)};
    return area;
}

void SafeAreaManager::AdjustMargins(Vector2& anchorMin, Vector2& anchorMax) const {
    // This comes after the offsets, so an ignored side reaches the edge whatever its offset is.
    if (_ignoreTopMargin) anchorMax.Y = 1;
    if (_ignoreBottomMargin) anchorMin.Y = 0;
    if (_ignoreLeftMargin) anchorMin.X = 0;
    if (_ignoreRightMargin) anchorMax.X = 1;
}

}  // namespace Tessane
