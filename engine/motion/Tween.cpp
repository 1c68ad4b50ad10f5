#include "engine/motion/Tween.h"

namespace Engine {

Routine Tween(double seconds, std::function<void(float)> apply, Easing ease, Clock clock) {
    const double start = Time::Now(clock);
    for (double passed = 0; passed < seconds - Time::Slack; passed = Time::Now(clock) - start) {
        apply(ease(static_cast<float>(passed / seconds)));
        const bool isHurried = co_await Frames(1);
        if (isHurried) break;
    }
    apply(1);
}

Routine Sequence(Routine first, Callback<> next) {
    co_await std::move(first);
    next();
}

}  // namespace Engine
