/*
 * Notes where the object was after each update and draws one rectangle between each two
 * neighbouring points.
 */
#include "engine/effects/TrailRenderer.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

namespace Engine {

static const Registered<TrailRenderer> registered;

void TrailRenderer::OnLateUpdate() {
    const Point now{Object().WorldPosition(), Time::Game()};
    // An object at rest renews its last point instead of adding one. Neighbours therefore never
    // share a place, which the division by the length in Draw relies on.
    if (!_points.empty() && _points.back().Place == now.Place) _points.pop_back();
    _points.push_back(now);
    std::erase_if(_points, [&](const Point& point) { return now.Time - point.Time > _lifetime; });
}

// The band may lie anywhere behind the object.
Rect TrailRenderer::ScreenBounds(const Visual& visual) const { return _points.size() < 2 ? Rect{} : visual.Clip; }

void TrailRenderer::Draw(Painter& painter, const Visual& visual) {
    Visual piece = visual;
    for (std::size_t i = 1; i < _points.size(); ++i) {
        const Point& from = _points[i - 1];
        const Vector2 way = _points[i].Place - from.Place, along = way * (1 / way.Length());
        // The piece gets its own axes: a way of (3, 4) is 5 long and runs along (0.6, 0.8), with
        // (-0.8, 0.6) across.
        piece.ToScreen = {along, {-along.Y, along.X}, from.Place};
        const auto age = static_cast<float>(Time::Game() - from.Time);
        painter.Draw(nullptr, {{0, -_width / 2}, {way.Length(), _width / 2}}, piece,
                     GetColor() * ColorGradient.At(age / _lifetime));
    }
}

}  // namespace Engine
