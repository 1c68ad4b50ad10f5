#include "engine/motion/Curve.h"

#include "engine/content/Field.h"

#include <algorithm>

namespace Engine {

float Curve::operator()(float time) const {
    if (Keys.empty()) return time;
    const auto next = std::ranges::upper_bound(Keys, time, {}, &Key::Time);
    if (next == Keys.begin()) return Keys.front().Value;
    if (next == Keys.end()) return Keys.back().Value;

    const Key &from = *std::prev(next), &to = *next;
    const float span = to.Time - from.Time, t = (time - from.Time) / span;
    const float bend = span * t * (1 - t) * ((1 - t) * from.SlopeOut - t * to.SlopeIn);
    return std::lerp(from.Value, to.Value, t * t * (3 - 2 * t)) + bend;
}

void ReadValue(const Value& value, Curve& target) {
    for (const Value* item : Fields::Items(&value)) {
        auto numbers = Fields::Make<std::vector<float>>(*item);
        if (numbers.size() < 2 || numbers.size() > 4) return Fault("a key is a time, a value and up to two slopes");
        if (numbers.size() == 2) numbers.push_back(0);
        target.Keys.push_back({numbers[0], numbers[1], numbers[2], numbers.back()});
    }
    std::ranges::stable_sort(target.Keys, {}, &Curve::Key::Time);
}

}  // namespace Engine
