/*
 * Measures a spline once, as ten straight pieces for each section, and afterwards finds the place
 * for a share of the length by searching those sums.
 */
#include "client/shell/stats/CurvedPath.h"

#include <cassert>

namespace Velmora {
namespace {

constexpr std::size_t StepsPerSection = 10;

}  // namespace

CurvedPath::CurvedPath(std::vector<Vector2> points) : _points(std::move(points)), _lengths{0} {
    assert(_points.size() >= 2);
    const std::size_t steps = (_points.size() - 1) * StepsPerSection;
    // The curve needs a neighbour beyond each end, so the second point is mirrored in the first:
    // (0, 0) and (4, 0) put (-4, 0) in front.
    _points.insert(_points.begin(), _points[0] * 2 - _points[1]);
    _points.push_back(_points.back() * 2 - _points[_points.size() - 2]);
    for (std::size_t step = 0; step < steps; ++step) {
        const auto from = static_cast<float>(step);
        _lengths.push_back(_lengths.back() + (AtStep(from + 1) - AtStep(from)).Length());
    }
}

Vector2 CurvedPath::At(float share) const {
    const float length = std::max(share, 0.0f) * _lengths.back();
    // The first sum above the length, so steps of no length are passed over and the division below
    // never meets zero. From a share of 1 on there is none, and the last real point is returned.
    const auto next = std::ranges::upper_bound(_lengths, length);
    if (next == _lengths.end()) return _points[_points.size() - 2];
    const auto former = next - 1;
    return AtStep(static_cast<float>(former - _lengths.begin()) + (length - *former) / (*next - *former));
}

Vector2 CurvedPath::AtStep(float step) const {
    // Three points make two sections. Step 20 would fall into a third, so it is held in the second
    // with t = 1, its end.
    const std::size_t section = std::min(static_cast<std::size_t>(step) / StepsPerSection, _points.size() - 4);
    const float t = step / StepsPerSection - static_cast<float>(section);
    const Vector2 a = _points[section], b = _points[section + 1], c = _points[section + 2], d = _points[section + 3];
    return b + ((c - a) + ((a * 2 - b * 5 + c * 4 - d) + ((b - c) * 3 + d - a) * t) * t) * (t / 2);
}

}  // namespace Velmora
