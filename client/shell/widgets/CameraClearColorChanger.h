#pragma once
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Lets a developer build be told by its background.
class CameraClearColorChanger : public Component {
public:
    void Setup(Color color);

protected:
    void OnWake() override;

private:
    Ref<Camera> _camera = Field("_camera", SameObject);
    Color _devColor = Field("_devColor");
    Color _prodColor = Field("_prodColor");
};

}  // namespace Velmora
