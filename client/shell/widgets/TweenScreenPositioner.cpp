/*
 * Sets the end value of a tween to one screen away, in the direction that belongs to the method
 * called by its registered name.
 */
#include "client/shell/widgets/TweenScreenPositioner.h"

#include "engine/content/Registered.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/scene/Scene.h"

namespace Velmora {

static const Registered<TweenScreenPositioner> registered{
    {"SetEndValueOnRight", &TweenScreenPositioner::SetEndValueOnRight},
    {"SetEndValueOnLeft", &TweenScreenPositioner::SetEndValueOnLeft},
    {"SetEndValueOnTop", &TweenScreenPositioner::SetEndValueOnTop},
    {"SetEndValueOnBottom", &TweenScreenPositioner::SetEndValueOnBottom}};

void TweenScreenPositioner::EndAt(Vector2 direction) {
    // The screen is measured at the call: {1, 0} on 1920 by 1080 gives {1920, 0}, and a later
    // change of size needs another call.
    if (_animation) _animation->SetEndValue(direction * Scene::Current().Root().LocalRect().Size());
}

}  // namespace Velmora
