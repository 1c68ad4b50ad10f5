#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// For a popup that closes on a tap outside: tells of each press that misses the objects to ignore and all below them.
// The press that opened the popup does not count.
class VolatilePopup : public Component {
public:
    void IgnoreObject(const Ref<SceneObject>& object);

    Event<> OnExternalRaycastDetectedEvent = Field("_onExternalRaycastDetectedEvent");

protected:
    void OnWake() override;
    void OnEnable() override { _activated = false; }
    void OnUpdate() override;

private:
    Ref<SceneObject> _graphicRaycaster = Field("_graphicRaycaster", Optional);  // only what lies below it can be hit
    std::vector<Ref<SceneObject>> _objectsToIgnore = Field("_serializedObjectsToIgnore");
    bool _activated = false;
};

}  // namespace Velmora
