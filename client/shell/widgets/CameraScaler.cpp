#include "engine/canvas/Camera.h"

#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// Fits a camera's lens to the scale that its own object has when it wakes.
class CameraScaler : public Component {
    void OnWake() override {
        if (_size <= 0) return;
        const float scale = Object().WorldScale().X;
        (_camera->IsOrthographic ? _camera->OrthographicSize : _camera->FieldOfView) =
            _size * (_inverse ? 2 - scale : scale);
    }

    float _size = Field("_size");  // at scale 1; with 0 the lens stays as it is
    Ref<Camera> _camera = Field("_camera", SameObject);
    bool _inverse = Field("_inverse");
};

const Registered<CameraScaler> registered;

}  // namespace
}  // namespace Velmora
