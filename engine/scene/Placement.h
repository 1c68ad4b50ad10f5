#pragma once
#include "engine/base/Geometry.h"

namespace Engine {

// Where an object sits in the rectangle of its parent. Anchors and pivot are shares of a rectangle, from its lower
// left corner.
struct Placement {
    Vector2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f};
    Vector2 Pivot{0.5f, 0.5f};
    Vector2 Position;  // of the pivot, from the same point between the anchors
    Vector2 Size;      // added to the distance between the anchors
    Vector2 Scale{1, 1};
    float Rotation = 0;

    Vector2 OffsetMin() const { return Position - Size * Pivot; }  // of the lower left corner from its anchor
    Vector2 OffsetMax() const { return OffsetMin() + Size; }       // of the upper right corner from its anchor
    void SetOffsets(Vector2 min, Vector2 max) {
        Size = max - min;
        Position = min + Size * Pivot;
    }

    Rect LocalRect(const Rect& parent) const {  // around the pivot
        const Vector2 size = (AnchorMax - AnchorMin) * parent.Size() + Size;
        return {-size * Pivot, size - size * Pivot};
    }
    Matrix ToParent(const Rect& parent) const {
        const Vector2 origin = parent.Min + (AnchorMin + (AnchorMax - AnchorMin) * Pivot) * parent.Size() + Position;
        if (Rotation == 0) return {{Scale.X, 0}, {0, Scale.Y}, origin};
        const float cosine = std::cos(Rotation * RadiansPerDegree), sine = std::sin(Rotation * RadiansPerDegree);
        return {{cosine * Scale.X, sine * Scale.X}, {-sine * Scale.Y, cosine * Scale.Y}, origin};
    }
};

}  // namespace Engine
