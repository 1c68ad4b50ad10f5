#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/effects/Gradient.h"

namespace Engine {

// A band along the way that the object's pivot has lately taken across the screen, by game time. Switching it off wipes
// the band out. The pointer goes through.
class TrailRenderer : public Graphic {
public:
    TrailRenderer() { SetCatchesPointer(false); }

    Rect ScreenBounds(const Visual& visual) const override;
    void Draw(Painter& painter, const Visual& visual) override;

    Gradient ColorGradient = Field("_colorGradient");  // from the newest end to the oldest

protected:
    void OnLateUpdate() override;
    void OnDisable() override { _points.clear(); }

private:
    struct Point {
        Vector2 Place;
        double Time = 0;  // when the object was last there
    };

    float _lifetime = Field("_lifetime", 0.5f);  // seconds
    float _width = Field("_width", 8.0f);
    std::vector<Point> _points;  // the oldest first
};

}  // namespace Engine
