#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/tutorial/TutorialTag.h"

namespace Velmora {

// The tag of the game's templates. Unless one says otherwise, it lifts its element just above the tutorial's blocker.
class TutorialTag : public Tessane::TutorialTag {
public:
    TutorialTag();
    Ref<SceneObject> HandRect() const { return _handRect; }  // where the hand points, and at what angle; may be missing

protected:
    Ref<Tessane::TutorialManager> TutorialManager() const override;

private:
    Ref<SceneObject> _handRect = Field("_handRect", Optional);
};

}  // namespace Velmora
