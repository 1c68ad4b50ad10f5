#include "client/shell/widgets/WalkIn.h"

#include "engine/motion/Tween.h"

namespace Velmora {

Routine WalkInAndSpeak(WalkIn walk) {
    constexpr double PauseSeconds = 0.75;
    const std::function<void(float)> move = [&walk](float way) {
        if (walk.Figure) walk.Figure->SetLocalPosition(Lerp(walk.From, walk.To, way));
    };
    co_await Tween(walk.Seconds, move);
    walk.Arrive();
    co_await Seconds(PauseSeconds);
    walk.Speak();
}

}  // namespace Velmora
