#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// How a speech with a figure begins: it walks to its place, stands for a moment, and speaks. All in game time.
struct WalkIn {
    Ref<SceneObject> Figure = {};  // without one only the time passes
    Vector2 From = {}, To = {};    // local positions
    double Seconds = 0;
    Callback<> Arrive = {}, Speak = {};
};

Routine WalkInAndSpeak(WalkIn walk);

}  // namespace Velmora
