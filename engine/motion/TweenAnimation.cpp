#include "engine/motion/TweenAnimation.h"

#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"

namespace Engine {

static const Registered<TweenAnimation> registered{{"Play", &TweenAnimation::Play},
                                                   {"PlayBackwards", &TweenAnimation::PlayBackwards},
                                                   {"Restart", &TweenAnimation::Restart},
                                                   {"Finish", &TweenAnimation::Finish},
                                                   {"Stop", &TweenAnimation::Stop}};

void TweenAnimation::Play() { Start(1); }

void TweenAnimation::PlayBackwards() { Start(0); }

void TweenAnimation::Restart() {
    _start.reset();
    _time = 0;
    Play();
}

void TweenAnimation::Finish() { _playing.Finish(); }

void TweenAnimation::Stop() {
    _playing.Stop();
    StopListening<Started>(&TweenAnimation::GiveWay);
}

void TweenAnimation::Start(float goal) {
    // The others may sit anywhere in the scene, so each one listens for as long as it plays.
    const Started started{_motion.Target};
    Scene::Current().TellListeners(typeid(Started), &started);
    Listen<Started>(&TweenAnimation::GiveWay);

    if (!_start) _start = _motion.StartValue();
    Run(_playing, MoveTo(goal));
}

void TweenAnimation::GiveWay(const Started& other) {
    if (other.Target == _motion.Target) Stop();
}

Routine TweenAnimation::MoveTo(float goal) {
    const float from = _time;
    const bool isForwards = goal == 1;
    if (isForwards && from == 0 && _motion.Delay > 0) {
        _motion.Apply(*_start, 0);
        Wait delay = _motion.Clock == Clock::Game ? Seconds(_motion.Delay) : RealSeconds(_motion.Delay);
        co_await delay;
    }
    const auto show = [this, from, goal](float share) { _motion.Apply(*_start, _time = Lerp(from, goal, share)); };
    co_await Tween(std::abs(goal - from) * _motion.Seconds, show, EasingType::Linear, _motion.Clock);
    Stop();  // first, so that a listener finds it at rest and may play it again
    if (isForwards) FinishEvent();
}

}  // namespace Engine
