#include "engine/canvas/Textures.h"

#include <SDL.h>

namespace Engine {

namespace {

constexpr int LongestRasterSide = 4096;  // every graphics card takes that

bool CanStandIn(int side, int wantedSide) { return wantedSide <= side * 3 / 2 && side <= wantedSide * 2; }

// Smoothing looks at four pixels only, so a picture that is shown at less than half its size would flicker.
int HalvingsFor(Vector2 size, int width, int height) {
    int halvings = 0;
    if (width > 0 && height > 0)
        while (width << (halvings + 1) <= size.X && height << (halvings + 1) <= size.Y) ++halvings;
    return halvings;
}

// Smoothing mixes the colour of clear pixels into an edge too. Black ones would draw a line around it.
void SpreadColours(Pixels& pixels) {
    Pixel* const all = pixels.Data.data();
    const int count = pixels.Width * pixels.Height;
    for (int at = 0; at < count; ++at) {
        if (all[at].A != 0) continue;
        for (const int beside : {at - 1, at + 1, at - pixels.Width, at + pixels.Width})
            if (beside >= 0 && beside < count && all[beside].A != 0)
                all[at] = {all[beside].R, all[beside].G, all[beside].B, 0};
    }
}

Pixels Halved(const Pixels& whole) {
    Pixels half(whole.Width / 2, whole.Height / 2);
    Pixel* target = half.Data.data();
    for (int y = 0; y < half.Height; ++y) {
        const Pixel *upper = &whole.At(0, 2 * y), *lower = upper + whole.Width;
        for (int x = 0; x < half.Width; ++x, upper += 2, lower += 2) {
            const Pixel a = upper[0], b = upper[1], c = lower[0], d = lower[1];
            const int alpha = a.A + b.A + c.A + d.A;
            const auto mean = [&](std::uint8_t Pixel::*part) {
                return static_cast<std::uint8_t>((a.*part * a.A + b.*part * b.A + c.*part * c.A + d.*part * d.A) /
                                                 alpha);
            };
            *target++ = alpha == 0 ? a
                                   : Pixel{mean(&Pixel::R), mean(&Pixel::G), mean(&Pixel::B),
                                           static_cast<std::uint8_t>(alpha / 4)};
        }
    }
    SpreadColours(half);
    return half;
}

bool IsTarget(SDL_Texture* texture) {
    int access = 0;
    return texture && SDL_QueryTexture(texture, nullptr, &access, nullptr, nullptr) == 0 &&
           access == SDL_TEXTUREACCESS_TARGET;
}

}  // namespace

void Textures::Destroy::operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }

SDL_Texture* Textures::Get(const Sprite& sprite, int width, int height, bool mayStretch) {
    Entry& entry = _entries[sprite.get()];
    if (entry.Source.expired()) entry = {sprite, {}};  // new, or at the address of one that is gone
    auto& rasters = entry.Rasters;

    const Svg* drawing = sprite->Drawing();
    const bool isPaintedInto = !rasters.empty() && IsTarget(rasters.front().Texture.get());
    const bool isText = _keptSince.contains(sprite);  // it is made for its size, and small only while it grows
    const int halvings = drawing || isPaintedInto || isText ? 0 : HalvingsFor(sprite->Size(), width, height);
    width = drawing ? std::clamp(width, 1, LongestRasterSide) : static_cast<int>(sprite->Size().X) >> halvings;
    height = drawing ? std::clamp(height, 1, LongestRasterSide) : static_cast<int>(sprite->Size().Y) >> halvings;
    auto exact = std::ranges::find_if(rasters, [&](const Raster& r) { return r.Width == width && r.Height == height; });
    if (exact == rasters.end()) exact = rasters.insert(exact, {width, height, _frame, _frame, nullptr});
    exact->LastFrame = _frame;
    if (exact->Texture) return exact->Texture.get();

    if (drawing && mayStretch && exact->FirstFrame == _frame) {
        for (Raster& other : rasters) {
            if (!other.Texture || !CanStandIn(other.Width, width) || !CanStandIn(other.Height, height)) continue;
            other.LastFrame = _frame;
            return other.Texture.get();
        }
    }
    Pixels pixels = drawing ? drawing->Rasterize(width, height) : sprite->ToPixels();
    for (int i = 0; i < halvings; ++i) pixels = Halved(pixels);
    exact->Texture = Upload(pixels);
    return exact->Texture.get();
}

SDL_Texture* Textures::GetTarget(const Sprite& sprite) {
    SDL_Texture* texture = Get(sprite, 0, 0, false);
    int access = 0, width = 0, height = 0;
    if (!texture || SDL_QueryTexture(texture, nullptr, &access, &width, &height) != 0) return nullptr;
    if (access == SDL_TEXTUREACCESS_TARGET) return texture;
    texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!texture) return nullptr;
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    auto& rasters = _entries[sprite.get()].Rasters;
    std::erase_if(rasters, [&](const Raster& raster) { return raster.Width != width; });
    rasters.front().Texture.reset(texture);
    return texture;
}

std::unique_ptr<SDL_Texture, Textures::Destroy> Textures::Upload(const Pixels& pixels) const {
    // The format that all renderers take as it is, and that the software renderer blends fastest.
    constexpr auto format = SDL_PIXELFORMAT_ARGB8888;
    std::unique_ptr<SDL_Texture, Destroy> texture(
        SDL_CreateTexture(_renderer, format, SDL_TEXTUREACCESS_STREAMING, pixels.Width, pixels.Height));
    void* target = nullptr;
    int bytesPerRow = 0;
    if (!texture || SDL_LockTexture(texture.get(), nullptr, &target, &bytesPerRow) != 0) return nullptr;
    SDL_ConvertPixels(pixels.Width, pixels.Height, SDL_PIXELFORMAT_RGBA32, pixels.Data.data(), pixels.BytesPerRow(),
                      format, target, bytesPerRow);
    SDL_UnlockTexture(texture.get());
    SDL_SetTextureBlendMode(texture.get(), SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
    return texture;
}

void Textures::EndFrame() {
    std::erase_if(_keptSince, [&](const auto& kept) { return _frame - kept.second >= FramesKept; });
    for (auto& [picture, entry] : _entries)
        std::erase_if(entry.Rasters,
                      [&](const Raster& raster) { return !raster.Texture && raster.LastFrame < _frame; });
    std::erase_if(_entries, [](const auto& item) { return item.second.Source.expired(); });
    DropLongestUnused();
    ++_frame;
}

std::size_t Textures::Bytes() const {
    std::size_t bytes = 0;
    for (const auto& [picture, entry] : _entries)
        for (const Raster& raster : entry.Rasters) bytes += raster.Bytes();
    return bytes;
}

// What this frame has shown stays in any case: the next would only make it again.
void Textures::DropLongestUnused() {
    std::size_t bytes = Bytes();
    if (bytes <= _byteLimit) return;
    std::vector<Raster*> unused;
    for (auto& [picture, entry] : _entries)
        for (Raster& raster : entry.Rasters)
            if (raster.LastFrame < _frame) unused.push_back(&raster);
    std::ranges::sort(unused, {}, &Raster::LastFrame);
    for (auto raster = unused.begin(); raster != unused.end() && bytes > _byteLimit; ++raster) {
        bytes -= (*raster)->Bytes();
        (*raster)->Texture.reset();
    }
}

}  // namespace Engine
