// A designer's curve through keys. In a template a key is [time, value], [time, value, slope] or
// [time, value, slope in, slope out], and a slope that is left out is flat:
//
//     "_curve": [[0, 0, 3], [0.6, 1.1], [1, 1]]
#pragma once
#include <vector>

namespace Engine {

struct Value;

struct Curve {
    struct Key {
        float Time = 0, Value = 0, SlopeIn = 0, SlopeOut = 0;
    };
    static Curve EaseInOut() { return {{{0, 0}, {1, 1}}}; }

    // Cubic between two keys, level before the first and after the last. Without keys: the time itself.
    float operator()(float time) const;

    std::vector<Key> Keys;  // in the order of time
};
void ReadValue(const Value& value, Curve& target);

}  // namespace Engine
