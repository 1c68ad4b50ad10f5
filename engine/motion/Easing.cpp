#include "engine/motion/Easing.h"

#include "engine/content/Field.h"

#include <cmath>
#include <numbers>

namespace Engine {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// The way in during the first half of the time, its mirror image during the second.
template <class In>
float InAndOut(float t, In in) {
    return 2 * t < 1 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

// A wave that dies away on both sides of u = 0, where it is -1.
float Swing(float u, float period) {
    return std::exp2(-10 * std::abs(u)) * std::sin((u - period / 4) * 2 * Pi / period);
}

float BouncingIn(float t) { return 1 - BounceTime(1 - t); }

float BackingIn(float t, float overshoot = 1.70158f) { return t * t * ((overshoot + 1) * t - overshoot); }

}  // namespace

float BounceTime(float time) {
    const auto arc = [=](float middle, float floor) { return 7.5625f * (time - middle) * (time - middle) + floor; };
    if (time < 1 / 2.75) return arc(0, 0);
    if (time < 2 / 2.75) return arc(1.5f / 2.75f, 0.75f);
    if (time < 2.5 / 2.75) return arc(2.25f / 2.75f, 0.9375f);
    return arc(2.625f / 2.75f, 0.984375f);
}

float Easing::operator()(float t) const {
    using enum EasingType;
    const float exponent = Rate.value_or(2), steepness = Rate.value_or(10);
    const float period = Rate.value_or(0) != 0 ? *Rate : Type == ElasticInOut ? 0.45f : 0.3f;
    const bool isUnderWay = t > 0 && t < 1;
    const auto power = [=](float u) { return std::pow(u, exponent); };
    const auto elastic = [=](float u) { return -Swing(u - 1, period); };
    const auto exponential = [=](float u) { return std::exp2((u - 1) * steepness); };

    switch (Type) {
        case Linear:
        case AnimationCurve: return t;
        case EaseIn: return power(t);
        case EaseOut: return exponent == 0 ? 1 : std::pow(t, 1 / exponent);
        case EaseInOut: return InAndOut(t, power);
        case ElasticIn: return isUnderWay ? elastic(t) : t;
        case ElasticOut: return isUnderWay ? Swing(t, period) + 1 : t;
        case ElasticInOut: return isUnderWay ? InAndOut(t, elastic) : t;
        case BounceIn: return isUnderWay ? BouncingIn(t) : t;
        case BounceOut: return isUnderWay ? BounceTime(t) : t;
        case BounceInOut: return isUnderWay ? InAndOut(t, BouncingIn) : t;
        case BackIn: return BackingIn(t);
        case BackOut: return 1 - BackingIn(1 - t);
        case BackInOut: return InAndOut(t, [](float u) { return BackingIn(u, 2.5949094f); });
        case SineIn: return 1 - std::cos(t * Pi / 2);
        case SineOut: return std::sin(t * Pi / 2);
        case SineInOut: return (1 - std::cos(t * Pi)) / 2;
        case ExponentialIn: return t <= 0 ? 0 : exponential(t);
        case ExponentialOut: return t >= 1 ? 1 : 1 - std::exp2(-steepness * t);
        case ExponentialInOut: return t == 0 || t == 1 ? t : InAndOut(t, exponential);
    }
    return 1;
}

void ReadValue(const Value& value, Easing& target) {
    const std::vector<const Value*> items = Fields::Items(&value);
    if (items.empty() || items.size() > 2) return Fault("an easing is a name, or [name, rate]");
    target = Fields::Make<EasingType>(*items[0]);
    if (items.size() == 2) target.Rate = Fields::Make<float>(*items[1]);
}

}  // namespace Engine
