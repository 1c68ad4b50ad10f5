/*
 * Copies anchors from the SafeAreaManager to an element, once on start and then at each change.
 * The two components differ in which of the event's rectangles they take.
 */
#include "framework/ui/layout/SafeArea.h"

#include "engine/content/Registered.h"
#include "framework/ui/layout/SafeAreaManager.h"

namespace Tessane {

namespace {

const Registered<SafeArea> registeredSafeArea;
const Registered<ScreenArea> registeredScreenArea;

void SetAnchors(Placement& placement, const Rect& anchors) {
    placement.AnchorMin = anchors.Min;
    placement.AnchorMax = anchors.Max;
}

}  // namespace

void SafeArea::OnStart() {
    const Ref<SafeAreaManager> manager = SafeAreaManager::Get();
    if (!manager) return;
    // The event tells only of later changes, so the present value is fetched first. If the manager
    // has not started yet, that is the whole screen, and the event brings the rest.
    OnSafeAreaChange(manager->CurrentSafeArea());
    Listen(manager->SafeAreaChangedEvent,
           [this](const SafeAreaChangedEventArgs& areas) { OnSafeAreaChange(areas.SafeArea); });
}

// Offsets set in the template remain, as a margin inside the area.
void SafeArea::OnSafeAreaChange(const Rect& anchors) { SetAnchors(_rectTransform->Placement, anchors); }

void ScreenArea::OnStart() {
    const Ref<SafeAreaManager> manager = SafeAreaManager::Get();
    if (!manager) return;
    OnSafeAreaChange(manager->CurrentScreenArea());
    Listen(manager->SafeAreaChangedEvent,
           [this](const SafeAreaChangedEventArgs& areas) { OnSafeAreaChange(areas.ScreenRect); });
}

void ScreenArea::OnSafeAreaChange(const Rect& anchors) {
    SetAnchors(_rectTransform->Placement, anchors);
    _rectTransform->Placement.SetOffsets({-1, -1}, {1, 1});
}

}  // namespace Tessane
