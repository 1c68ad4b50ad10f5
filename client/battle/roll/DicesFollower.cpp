#include "engine/base/Namespaces.h"
#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// Puts the dice over another object whenever they are switched on.
class DicesFollower : public Component {
    void OnEnable() override { Object().SetWorldPosition(_targetTransform->WorldPosition()); }

    Ref<SceneObject> _targetTransform = Field("_targetTransform");
};

const Registered<DicesFollower> registered;

}  // namespace
}  // namespace Velmora
