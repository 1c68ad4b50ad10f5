/*
 * Scales an object up and back in a coroutine, one tween after the other, then calls onFinish.
 */
#include "client/tutorial/training/Pulse.h"

#include "engine/motion/Tween.h"

namespace Velmora {

Routine Pulse(Ref<SceneObject> target, float scale, double seconds, int times, Callback<> onFinish) {
    const auto scaleBetween = [&](float from, float to) {
        // Copies what it captures, since the tween calls it after scaleBetween has returned and
        // `from` and `to` are gone.
        const auto apply = [=](float way) {
            target->Placement.Scale = Lerp(Vector2{from, from}, Vector2{to, to}, way);
        };
        return Tween(seconds, apply, {}, Clock::Real);
    };
    for (; times > 0; --times) {
        co_await scaleBetween(1, scale);
        co_await scaleBetween(scale, 1);
    }
    onFinish();
}

}  // namespace Velmora
