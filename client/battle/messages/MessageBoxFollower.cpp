#include "engine/base/Namespaces.h"
#include "engine/content/Registered.h"

namespace Velmora {

namespace {

// Keeps a cloud with its speaker, without taking on the speaker's scale.
class MessageBoxFollower : public Component {
    std::optional<Vector2> TryCalculatePosition() const {
        return _targetTransform ? std::optional(_targetTransform->WorldPosition()) : std::nullopt;
    }

    void OnLateUpdate() override {
        if (const auto position = TryCalculatePosition()) Object().SetWorldPosition(*position);
    }

    Ref<SceneObject> _targetTransform = Field("_targetTransform");
};

const Registered<MessageBoxFollower> registered;

}  // namespace

}  // namespace Velmora
