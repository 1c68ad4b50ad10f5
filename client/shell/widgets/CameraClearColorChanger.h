#pragma once
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Gives a developer build a background colour of its own, to tell it apart.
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
