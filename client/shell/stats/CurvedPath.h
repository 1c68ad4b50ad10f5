#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Namespaces.h"

#include <vector>

namespace Velmora {

// A smooth way (Catmull-Rom) through two or more points.
class CurvedPath {
public:
    explicit CurvedPath(std::vector<Vector2> points);

    // At a share of its length, which is clamped: so the speed is even, however the points are spaced.
    Vector2 At(float share) const;

private:
    Vector2 AtStep(float step) const;

    std::vector<Vector2> _points;  // with one more before the first and behind the last
    std::vector<float> _lengths;   // from the beginning to each of the steps in which it is measured
};

}  // namespace Velmora
