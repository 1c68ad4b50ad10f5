/*
 * Puts the marker on its tag's target and shows it, at once or after a delay. From then on it
 * follows the target at each update, but only if the tag asks for that.
 */
#include "framework/ui/tutorial/TutorialMarker.h"

#include "engine/content/Registered.h"
#include "framework/ui/tutorial/TutorialTag.h"

namespace Tessane {

static const Registered<TutorialMarker> registered{Unnamed};

void TutorialMarker::Activate(const Ref<TutorialTag>& tutorialTag, float delay) {
    CurrentTag = tutorialTag;
    // Otherwise the delay of an earlier activation could show the marker too soon.
    _coroutine.Stop();
    UpdatePosition();
    Object().SetActive(delay <= 0);
    if (delay > 0) Run(_coroutine, AfterRealSeconds(delay, [this] { Object().SetActive(true); }));
}

void TutorialMarker::Deactivate() {
    _coroutine.Stop();
    CurrentTag = nullptr;
    Object().SetActive(false);
}

void TutorialMarker::OnUpdate() {
    if (CurrentTag && CurrentTag->UpdateMarkerOnUpdate()) UpdatePosition();
}

Ref<SceneObject> TutorialMarker::Rect() const { return CurrentTag->Rect(); }

void TutorialMarker::UpdatePosition() {
    if (!CurrentTag) return;
    const Ref<SceneObject> target = Rect();
    Object().SetWorldPosition(target->WorldPosition());
    Object().SetWorldRotation(target->WorldRotation());
}

}  // namespace Tessane
