#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Gives the window its background while it is enabled; without one that is black. The world is the screen, so a
// camera has no place and no lens.
class Camera : public Component {
public:
    static Ref<Camera> Main();  // missing while it is switched off

    Color Background = Field("_background", Color{0, 0, 0, 1});

protected:
    void OnEnable() override;
};

}  // namespace Engine
