#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Lets the target grow to `scale` in `seconds` and shrink again, `times` times. It goes on while the game is paused.
Routine Pulse(Ref<SceneObject> target, float scale, double seconds, int times, Callback<> onFinish = {});

}  // namespace Velmora
