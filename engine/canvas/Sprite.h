// Pictures. A Sprite is shared: it lives as long as anything shows it, and caches hold it weakly.
#pragma once
#include "engine/base/Single.h"
#include "engine/canvas/Svg.h"

#include <memory>
#include <unordered_map>

namespace Engine {

struct Value;

// Never changes, and knows no window: any thread may make, read and drop one.
class Picture {
public:
    explicit Picture(Pixels pixels, std::optional<Rect> place = {}) : _pixels(std::move(pixels)), _place(place) {}
    explicit Picture(Svg drawing) : _drawing(std::move(drawing)) {}

    Vector2 Size() const;  // its own, in pixels
    // Where a piece lies on the sheet of its drawing: in units, y downwards, and the same at each quality. Any other
    // picture is its own sheet.
    Rect Place() const { return _place.value_or(Rect{{}, Size()}); }
    Pixels ToPixels() const;
    const Svg* Drawing() const { return _drawing ? &*_drawing : nullptr; }  // null: it is made of pixels

private:
    Pixels _pixels;
    std::optional<Rect> _place;
    std::optional<Svg> _drawing;
};

using Sprite = std::shared_ptr<const Picture>;

Sprite MakeSprite(Pixels pixels);
Sprite DecodePng(std::string_view bytes);              // any thread; none when the bytes are no whole PNG
Sprite ReadSprite(const std::filesystem::path& file);  // any thread; a broken file gives none and a log line

// By its path among the Resources ("Sprites/Gift"): an SVG, PNG or JPEG. None when it is missing, which the caller
// logs, or broken. Main thread only.
Sprite LoadSprite(const std::string& path);
void ReadValue(const Value& value, Sprite& target);  // such a path, or null

// The loaded sprites that are still in use.
class SpriteCache : public Single<SpriteCache> {
public:
    void ForgetUnused();  // a picture goes with its last holder; this drops the entry that it leaves behind

private:
    friend Sprite LoadSprite(const std::string& path);
    std::unordered_map<std::string, std::weak_ptr<const Picture>> _byPath;
};

}  // namespace Engine
