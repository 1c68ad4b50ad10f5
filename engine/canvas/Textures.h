#pragma once
#include "engine/canvas/Sprite.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

// The pictures as one renderer needs them. A drawing gets a texture for each size that it is shown at, pixels get
// one for each halving. Textures go with their picture, and those longest unused go when all together take too much
// memory.
class Textures {
public:
    explicit Textures(SDL_Renderer* renderer, std::size_t byteLimit = 128 << 20)
        : _renderer(renderer), _byteLimit(byteLimit) {}

    // For showing `sprite` on that many pixels; good until EndFrame. Null when the renderer can't hold it.
    // Rasterising a drawing in each frame while it grows or shrinks would be too slow. If `mayStretch`, one of a
    // similar size stands in until the same size is asked for in two frames running.
    SDL_Texture* Get(const Sprite& sprite, int width, int height, bool mayStretch);
    SDL_Texture* GetTarget(const Sprite& sprite);  // to paint into; Get answers the same one from then on

    // Holds a picture alive until it has not been named here for FramesKept frames.
    static constexpr int FramesKept = 120;
    void Keep(const Sprite& sprite) { _keptSince[sprite] = _frame; }
    void LetGoOf(const Sprite& sprite) { _keptSince.erase(sprite); }

    void EndFrame();
    std::size_t Bytes() const;

private:
    struct Destroy {
        void operator()(SDL_Texture* texture) const;
    };
    struct Raster {
        int Width = 0, Height = 0;
        std::int64_t FirstFrame = 0, LastFrame = 0;     // in which it was asked for
        std::unique_ptr<SDL_Texture, Destroy> Texture;  // null: another one has stood in
        std::size_t Bytes() const { return Texture ? sizeof(Pixel) * Width * Height : 0; }
    };
    struct Entry {
        std::weak_ptr<const Picture> Source;
        std::vector<Raster> Rasters;
    };

    std::unique_ptr<SDL_Texture, Destroy> Upload(const Pixels& pixels) const;
    void DropLongestUnused();

    SDL_Renderer* _renderer;
    std::size_t _byteLimit;
    std::int64_t _frame = 0;
    std::unordered_map<const Picture*, Entry> _entries;
    std::unordered_map<Sprite, std::int64_t> _keptSince;
};

}  // namespace Engine
