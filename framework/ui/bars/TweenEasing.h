/*
 * Wraps two ways of easing behind one call, so that a caller can hold a TweenEasing without
 * knowing which kind it is. The factories fill an easing and a curve, and EasedValue picks between
 * them by the easing's type. The static functions need no instance: nearly all build a temporary
 * Easing for a single evaluation, and the last two hand the time to a curve or to the engine.
 */
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Easing.h"

#include <utility>

namespace Tessane {

// One of the engine's easings, or a designer's curve. Easing.h says what the rate means to each kind.
class TweenEasing {
public:
    // The curve stays default-constructed here, so this is for the types other than
    // AnimationCurve.
    static TweenEasing CreateSimple(EasingType method, float timeRate) { return {{method, timeRate}, {}}; }
    // The type marks that the curve is to be used. The rate of 1 is only a filler, since
    // EasedValue does not evaluate the easing in this case.
    static TweenEasing CreateFromCurve(Curve curve) { return {{EasingType::AnimationCurve, 1}, std::move(curve)}; }

    float EasedValue(float timeNormalized) const {  // the time is not clamped
        return _easing.Type == EasingType::AnimationCurve ? _curve(timeNormalized) : _easing(timeNormalized);
    }

    // Functions without a rate parameter leave the rate to the default of Easing.
    static float EaseLinear(float t) { return Easing(EasingType::Linear)(t); }
    static float EaseIn(float t, float rate) { return Easing(EasingType::EaseIn, rate)(t); }
    static float EaseOut(float t, float rate) { return Easing(EasingType::EaseOut, rate)(t); }
    static float EaseInOut(float t, float rate) { return Easing(EasingType::EaseInOut, rate)(t); }
    static float EaseElasticIn(float t, float rate) { return Easing(EasingType::ElasticIn, rate)(t); }
    static float EaseElasticOut(float t, float rate) { return Easing(EasingType::ElasticOut, rate)(t); }
    static float EaseElasticInOut(float t, float rate) { return Easing(EasingType::ElasticInOut, rate)(t); }
    static float EaseBounceIn(float t) { return Easing(EasingType::BounceIn)(t); }
    static float EaseBounceOut(float t) { return Easing(EasingType::BounceOut)(t); }
    static float EaseBounceInOut(float t) { return Easing(EasingType::BounceInOut)(t); }
    static float EaseBackIn(float t) { return Easing(EasingType::BackIn)(t); }
    static float EaseBackOut(float t) { return Easing(EasingType::BackOut)(t); }
    static float EaseBackInOut(float t) { return Easing(EasingType::BackInOut)(t); }
    static float EaseSineIn(float t) { return Easing(EasingType::SineIn)(t); }
    static float EaseSineOut(float t) { return Easing(EasingType::SineOut)(t); }
    static float EaseSineInOut(float t) { return Easing(EasingType::SineInOut)(t); }
    static float EaseExponentialIn(float t, float rate) { return Easing(EasingType::ExponentialIn, rate)(t); }
    static float EaseExponentialOut(float t, float rate) { return Easing(EasingType::ExponentialOut, rate)(t); }
    static float EaseExponentialInOut(float t, float rate) { return Easing(EasingType::ExponentialInOut, rate)(t); }
    static float EaseAnimationCurve(float t, const Curve& curve) { return curve(t); }
    static float BounceTime(float t) { return Engine::BounceTime(t); }

private:
    // Private, so that instances are made through the two factories, which pair the type with the
    // matching curve.
    TweenEasing(Easing easing, Curve curve) : _easing(easing), _curve(std::move(curve)) {}

    // Its type decides which of the two members EasedValue evaluates.
    Easing _easing;
    // Read only when the type is AnimationCurve.
    Curve _curve;
};

}  // namespace Tessane
