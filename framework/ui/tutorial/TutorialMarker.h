#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class TutorialTag;

// Stands over the element that a tutorial step asks for. Its object is on only while it is shown. Templates name a
// derived class.
class TutorialMarker : public Component {
public:
    void Activate(const Ref<TutorialTag>& tutorialTag, float delay);  // real seconds
    void Deactivate();

    Ref<TutorialTag> CurrentTag;

protected:
    void OnUpdate() override;
    virtual Ref<SceneObject> Rect() const;  // what it follows
    virtual void UpdatePosition();

private:
    Latest _coroutine;
};

}  // namespace Tessane
