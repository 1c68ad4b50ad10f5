#include "engine/canvas/Painter.h"

#include "engine/canvas/Textures.h"

#include <SDL.h>
#include <array>

namespace Engine {

namespace {

int NearestPixel(float place) {
    // Centred things often lie exactly between two pixels. Rounding errors must not decide those, or a text would be
    // stretched by a pixel.
    constexpr float tieBreaker = 1.0f / 64, farAway = 1 << 20;
    return static_cast<int>(std::floor(std::fmin(std::fmax(place, -farAway), farAway) + 0.5f + tieBreaker));
}

SDL_Rect NearestPixels(const Rect& rect) {
    const int left = NearestPixel(rect.Min.X), top = NearestPixel(rect.Min.Y);
    return {left, top, NearestPixel(rect.Max.X) - left, NearestPixel(rect.Max.Y) - top};
}

bool IsSheared(const Matrix& matrix) {
    const Vector2 right = matrix.XAxis, up = matrix.YAxis;
    return std::abs(right.X * up.X + right.Y * up.Y) > 0.001f * right.Length() * up.Length();
}

void Tint(SDL_Texture* texture, Pixel tint) {
    SDL_SetTextureColorMod(texture, tint.R, tint.G, tint.B);
    SDL_SetTextureAlphaMod(texture, tint.A);
}

// Where a length is cut into rim, middle and rim.
template <class Number>
std::array<Number, 4> Cuts(Number start, Number length, Number rim) {
    rim = std::min(rim, length / 2);
    return {start, start + rim, start + length - rim, start + length};
}

}  // namespace

Painter::Painter(SDL_Renderer* renderer, Textures& textures, Vector2 pixelSize, float scale, Quality quality,
                 Vector2 middle)
    : _renderer(renderer),
      _textures(textures),
      _scale(scale),
      _quality(quality),
      _screenToPixels{{scale, 0}, {0, -scale}, pixelSize * 0.5f - middle * Vector2{scale, -scale}} {}

void Painter::Clear(const Color& color) {
    const Pixel fill = ToPixel(color);
    SDL_SetRenderDrawColor(_renderer, fill.R, fill.G, fill.B, SDL_ALPHA_OPAQUE);
    SDL_RenderClear(_renderer);
}

void Painter::Draw(const Sprite& sprite, const Rect& box, const Visual& visual, const Color& color, float border) {
    const Pixel tint = ToPixel({color.R * visual.Tint.R, color.G * visual.Tint.G, color.B * visual.Tint.B,
                                color.A * visual.Tint.A * visual.Alpha});
    if (tint.A == 0 || box.IsEmpty() || !ClipTo(visual.Clip)) return;
    SDL_SetRenderDrawBlendMode(_renderer, tint.A == SDL_ALPHA_OPAQUE ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    const Matrix toPixels = _screenToPixels * visual.ToScreen;
    if (sprite && border > 0)
        DrawFrame(sprite, border, box, toPixels, tint);
    else if (toPixels.XAxis.Y == 0 && toPixels.YAxis.X == 0)
        DrawUpright(sprite, box, toPixels, tint);
    else
        DrawTurned(sprite, box, toPixels, tint);
}

void Painter::Keep(const Sprite& sprite) { _textures.Keep(sprite); }

void Painter::LetGoOf(const Sprite& sprite) { _textures.LetGoOf(sprite); }

bool Painter::ClipTo(const Rect& clip) {
    if (clip == _clip) return true;
    const SDL_Rect pixels = NearestPixels(_screenToPixels.Bounds(clip));
    if (clip.IsEmpty() || SDL_RectEmpty(&pixels)) return false;
    _clip = clip;
    SDL_RenderSetClipRect(_renderer, &pixels);
    return true;
}

void Painter::DrawUpright(const Sprite& sprite, const Rect& box, const Matrix& toPixels, Pixel tint) {
    SDL_Rect place = NearestPixels(toPixels.Bounds(box));
    if (!sprite) {
        // A hairline must not come and go with its place.
        place.w = std::max(place.w, 1);
        place.h = std::max(place.h, 1);
        SDL_SetRenderDrawColor(_renderer, tint.R, tint.G, tint.B, tint.A);
        SDL_RenderFillRect(_renderer, &place);
        return;
    }
    if (SDL_RectEmpty(&place)) return;
    SDL_Texture* texture = _textures.Get(sprite, place.w, place.h, MayStretch());
    if (!texture) return;
    Tint(texture, tint);
    const int flip = (toPixels.XAxis.X < 0 ? SDL_FLIP_HORIZONTAL : 0) | (toPixels.YAxis.Y > 0 ? SDL_FLIP_VERTICAL : 0);
    SDL_RenderCopyEx(_renderer, texture, nullptr, &place, 0, nullptr, static_cast<SDL_RendererFlip>(flip));
}

void Painter::DrawFrame(const Sprite& sprite, float border, const Rect& box, const Matrix& toPixels, Pixel tint) {
    // A drawing is rasterised at the scale of the screen, so that its corners are copied pixel for pixel.
    const Vector2 scale{toPixels.XAxis.Length(), toPixels.YAxis.Length()}, size = sprite->Size();
    SDL_Texture* texture =
        _textures.Get(sprite, NearestPixel(size.X * scale.X), NearestPixel(size.Y * scale.Y), MayStretch());
    int width = 0, height = 0;
    if (!texture || SDL_QueryTexture(texture, nullptr, nullptr, &width, &height) != 0) return;
    const auto cutsOfTexture = [border](int pixels, float units) {
        return Cuts(0, pixels, std::min(NearestPixel(border * pixels / units), (pixels - 1) / 2));
    };
    const auto fromX = cutsOfTexture(width, size.X), fromY = cutsOfTexture(height, size.Y);

    if (toPixels.XAxis.Y == 0 && toPixels.YAxis.X == 0 && toPixels.XAxis.X > 0 && toPixels.YAxis.Y < 0) {
        const SDL_Rect place = NearestPixels(toPixels.Bounds(box));
        const auto toX = Cuts(place.x, place.w, NearestPixel(border * scale.X));
        const auto toY = Cuts(place.y, place.h, NearestPixel(border * scale.Y));
        Tint(texture, tint);
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column) {
                const auto cell = [&](const auto& x, const auto& y) {
                    return SDL_Rect{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
                };
                const SDL_Rect from = cell(fromX, fromY), to = cell(toX, toY);
                if (!SDL_RectEmpty(&to)) SDL_RenderCopy(_renderer, texture, &from, &to);
            }
        return;
    }

    const auto toX = Cuts(box.Min.X, box.Size().X, border), toY = Cuts(box.Min.Y, box.Size().Y, border);
    std::vector<SDL_Vertex> corners;
    std::vector<int> triangles;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            const Vector2 point = toPixels * Vector2{toX[column], toY[3 - row]};
            const SDL_FPoint from{static_cast<float>(fromX[column]) / width, static_cast<float>(fromY[row]) / height};
            corners.push_back({{point.X, point.Y}, {tint.R, tint.G, tint.B, tint.A}, from});
            if (row < 3 && column < 3)
                for (const int step : {0, 1, 4, 4, 1, 5}) triangles.push_back(row * 4 + column + step);
        }
    Tint(texture, {255, 255, 255, 255});  // the corners carry the colour
    SDL_RenderGeometry(_renderer, texture, corners.data(), std::ssize(corners), triangles.data(),
                       std::ssize(triangles));
}

void Painter::DrawTurned(const Sprite& sprite, const Rect& box, const Matrix& toPixels, Pixel tint) {
    const Vector2 size = box.Size() * Vector2{toPixels.XAxis.Length(), toPixels.YAxis.Length()};
    const int width = NearestPixel(size.X), height = NearestPixel(size.Y);
    SDL_Texture* texture = sprite ? _textures.Get(sprite, width, height, MayStretch()) : nullptr;
    if (sprite && !texture) return;

    // The software renderer smooths what it turns this way. Triangles come out jagged, and wrong at right angles.
    if (texture && !IsSheared(toPixels)) {
        const Vector2 corner = toPixels * box.Center() - size * 0.5f, right = toPixels.XAxis, up = toPixels.YAxis;
        const SDL_FRect place{corner.X, corner.Y, static_cast<float>(width), static_cast<float>(height)};
        const bool isMirrored = right.X * up.Y > right.Y * up.X;
        Tint(texture, tint);
        SDL_RenderCopyExF(_renderer, texture, nullptr, &place, std::atan2(right.Y, right.X) / RadiansPerDegree, nullptr,
                          isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
        return;
    }

    if (texture) Tint(texture, {255, 255, 255, 255});  // the corners carry the colour
    const auto corner = [&](float right, float down) {
        const Vector2 point = toPixels * Vector2{Lerp(box.Min.X, box.Max.X, right), Lerp(box.Max.Y, box.Min.Y, down)};
        return SDL_Vertex{{point.X, point.Y}, {tint.R, tint.G, tint.B, tint.A}, {right, down}};
    };
    const SDL_Vertex corners[] = {corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)};
    const int triangles[] = {0, 1, 2, 2, 1, 3};
    SDL_RenderGeometry(_renderer, texture, corners, std::size(corners), triangles, std::size(triangles));
}

}  // namespace Engine
