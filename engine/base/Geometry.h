// Plain numbers of the plane. y grows upwards; lengths are canvas units, angles degrees to the left.
#pragma once
#include <algorithm>
#include <cmath>
#include <numbers>

namespace Engine {

inline constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;

struct Vector2 {
    float X = 0, Y = 0;

    float Length() const { return std::hypot(X, Y); }
    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.X * b.X, a.Y * b.Y}; }
    friend Vector2 operator*(Vector2 a, float factor) { return {a.X * factor, a.Y * factor}; }
    Vector2 operator-() const { return {-X, -Y}; }
    Vector2& operator+=(Vector2 other) { return *this = *this + other; }
    Vector2& operator-=(Vector2 other) { return *this = *this - other; }
    bool operator==(const Vector2&) const = default;
};

struct Color {
    float R = 1, G = 1, B = 1, A = 1;
    Color operator*(const Color& o) const { return {R * o.R, G * o.G, B * o.B, A * o.A}; }
    bool operator==(const Color&) const = default;
};

struct Rect {
    Vector2 Min, Max;

    Vector2 Size() const { return Max - Min; }
    Vector2 Center() const { return (Min + Max) * 0.5f; }
    bool IsEmpty() const { return !(Min.X < Max.X && Min.Y < Max.Y); }
    bool Contains(Vector2 p) const { return p.X >= Min.X && p.X <= Max.X && p.Y >= Min.Y && p.Y <= Max.Y; }
    Rect Moved(Vector2 way) const { return {Min + way, Max + way}; }
    Rect Grown(Vector2 margin) const { return {Min - margin, Max + margin}; }
    Rect Overlap(const Rect& o) const {
        return {{std::max(Min.X, o.Min.X), std::max(Min.Y, o.Min.Y)},
                {std::min(Max.X, o.Max.X), std::min(Max.Y, o.Max.Y)}};
    }
    bool operator==(const Rect&) const = default;
};

// From an element's own space into that of its parent or of the screen.
struct Matrix {
    Vector2 XAxis{1, 0}, YAxis{0, 1}, Origin;

    Vector2 operator*(Vector2 p) const { return Direction(p) + Origin; }
    Matrix operator*(const Matrix& inner) const {
        return {Direction(inner.XAxis), Direction(inner.YAxis), *this * inner.Origin};
    }
    Vector2 Direction(Vector2 way) const { return XAxis * way.X + YAxis * way.Y; }
    Vector2 Inverse(Vector2 p) const {
        const float area = XAxis.X * YAxis.Y - XAxis.Y * YAxis.X;
        const Vector2 d = p - Origin;
        if (area == 0) return {};
        return {(d.X * YAxis.Y - d.Y * YAxis.X) / area, (XAxis.X * d.Y - XAxis.Y * d.X) / area};
    }
    Rect Bounds(const Rect& r) const {
        const Vector2 a = *this * r.Min, b = *this * r.Max, c = *this * Vector2{r.Min.X, r.Max.Y},
                      d = *this * Vector2{r.Max.X, r.Min.Y};
        return {{std::min({a.X, b.X, c.X, d.X}), std::min({a.Y, b.Y, c.Y, d.Y})},
                {std::max({a.X, b.X, c.X, d.X}), std::max({a.Y, b.Y, c.Y, d.Y})}};
    }
};

// `from` at 0, `to` at 1, and on beyond both.
template <class T>
T Lerp(T from, T to, float share) {
    return share == 1 ? to : from + (to - from) * share;
}

inline Color Lerp(Color from, Color to, float share) {
    return {Lerp(from.R, to.R, share), Lerp(from.G, to.G, share), Lerp(from.B, to.B, share), Lerp(from.A, to.A, share)};
}

}  // namespace Engine
