// How a movement speeds up and slows down. In a template: "BackOut", or with a rate ["EaseIn", 3].
#pragma once
#include <optional>
#include <string_view>

namespace Engine {

struct Value;

enum class EasingType {
    Linear,
    EaseIn,
    EaseOut,
    EaseInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    BackIn,
    BackOut,
    BackInOut,
    SineIn,
    SineOut,
    SineInOut,
    ExponentialIn,
    ExponentialOut,
    ExponentialInOut,
    AnimationCurve,  // whoever has the curve reads it; without one it is linear
};
constexpr std::string_view NamesOf(EasingType) {
    return "Linear EaseIn EaseOut EaseInOut ElasticIn ElasticOut ElasticInOut BounceIn BounceOut BounceInOut BackIn "
           "BackOut BackInOut SineIn SineOut SineInOut ExponentialIn ExponentialOut ExponentialInOut AnimationCurve";
}

struct Easing {
    Easing(EasingType type = EasingType::SineOut, std::optional<float> rate = {}) : Type(type), Rate(rate) {}

    // The share of the way at a share of the time. Neither is clamped. An unknown type gives 1.
    float operator()(float time) const;

    EasingType Type;
    // The exponent of the Ease kinds (2 when there is none), the period of the elastic ones (0.3, and 0.45 for in and
    // out; also for 0), the steepness of the exponential ones (10). The others have no use for it.
    std::optional<float> Rate;
};
void ReadValue(const Value& value, Easing& target);

float BounceTime(float time);  // the four arcs that the bouncing kinds are made of

}  // namespace Engine
