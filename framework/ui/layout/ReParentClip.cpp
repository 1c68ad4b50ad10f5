/*
 * Moves each element to its marker's world position in the late update, or parks it when the
 * marker is out of range. `_enabledElements` remembers what each element was last told, so its
 * canvas group is written only on a change. While `_frames` counts up after enabling, everything
 * is written anew.
 */
#include "framework/ui/layout/ReParentClip.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"

namespace Tessane {

namespace {

const Registered<ReParentClip> registered;

constexpr Vector2 ParkingPlace{-10000, 0};

}  // namespace

void ReParentClip::Initialize() {
    // Entries already there keep their state; added ones begin as shown.
    _enabledElements.resize(std::min({_movableTransforms.size(), _markers.size(), _canvasGroups.size()}), true);
}

Vector2 ReParentClip::GetScreenWidthBounds() {
    return GetScreenWidthBounds(static_cast<int>(Window::Current().CanvasPixelSize().X));
}

Vector2 ReParentClip::GetScreenWidthBounds(int screenWidth) {
    // A width of 1000 gives -499 and 1499.
    const int half = screenWidth / 2;
    return {static_cast<float>(1 - half), static_cast<float>(screenWidth + half - 1)};
}

bool ReParentClip::IsInScreenRange(Vector2 worldPosition) const {
    const Window& window = Window::Current();
    // World zero is the middle of the canvas: with a width of 1000 and a scale of 2, a marker at
    // 100 lies at pixel 700.
    const float x = window.CanvasPixelSize().X / 2 + worldPosition.X * window.Scale();
    const auto [left, right] = GetScreenWidthBounds();
    return left < x && x < right;
}

void ReParentClip::OnLateUpdate() {
    const bool isSettling = _frames <= _framesToUpdate;
    if (isSettling) ++_frames;
    Reposition(isSettling ? Update::Everything : Update::Changes);
}

void ReParentClip::Reposition(Update update) {
    Initialize();
    for (std::size_t i = 0; i < _enabledElements.size(); ++i) {
        const Vector2 place = _markers[i]->WorldPosition();
        const bool isShown = _markers[i] && IsInScreenRange(place);
        const bool setsAll = update == Update::Everything || isShown != _enabledElements[i];
        if (setsAll) {
            _enabledElements[i] = isShown;
            _canvasGroups[i]->SetAlpha(isShown ? 1 : 0);
            _canvasGroups[i]->SetInteractable(isShown);
            _canvasGroups[i]->SetBlocksRaycasts(isShown);
        }
        // A shown element follows in every frame; a parked one is left alone until its state
        // changes.
        if (setsAll || isShown) _movableTransforms[i]->SetWorldPosition(isShown ? place : ParkingPlace);
    }
}

}  // namespace Tessane
