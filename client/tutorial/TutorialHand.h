#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/tutorial/TutorialMarker.h"

namespace Velmora {

// The hand that points at a step's element, or at the place that its tag names for it.
class TutorialHand : public Tessane::TutorialMarker {
protected:
    void OnUpdate() override { UpdatePosition(); }  // a screen may still be moving in when its tag registers
    Ref<SceneObject> Rect() const override;
};

}  // namespace Velmora
