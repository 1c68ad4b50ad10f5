#include "engine/canvas/Sprite.h"

#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/content/AssetBundle.h"
#include "engine/content/Resources.h"

namespace Engine {

Vector2 Picture::Size() const {
    return _drawing ? _drawing->Size() : Vector2{static_cast<float>(_pixels.Width), static_cast<float>(_pixels.Height)};
}

Pixels Picture::ToPixels() const {
    if (!_drawing) return _pixels;
    return _drawing->Rasterize(static_cast<int>(std::ceil(Size().X)), static_cast<int>(std::ceil(Size().Y))).ToPixels();
}

Sprite MakeSprite(Pixels pixels) { return std::make_shared<const Picture>(std::move(pixels)); }

Sprite DecodePng(std::string_view bytes) {
    auto pixels = DecodePngPixels(bytes);
    return pixels ? MakeSprite(std::move(*pixels)) : nullptr;
}

Sprite ReadSprite(const std::filesystem::path& file) {
    const std::string bytes = ReadWholeFile(file).value_or("");
    if (file.extension() == ".svg") {
        if (auto drawing = Svg::Parse(bytes)) return std::make_shared<const Picture>(std::move(*drawing));
    } else if (auto pixels = DecodePixels(bytes)) {
        return MakeSprite(std::move(*pixels));
    }
    Console::Error("cannot read the picture " + file.string());
    return nullptr;
}

Sprite LoadSprite(const std::string& path) {
    if (const BundleAsset* asset = Resources::Current().FindInBundles(path)) return asset->Sprite;
    auto& byPath = SpriteCache::Current()._byPath;
    if (const auto known = byPath.find(path); known != byPath.end())
        if (Sprite sprite = known->second.lock()) return sprite;
    const auto file = Resources::Current().FindFile(path, {".svg", ".png", ".jpg", ".jpeg"});
    const Sprite sprite = file ? ReadSprite(*file) : nullptr;
    if (sprite) byPath[path] = sprite;
    return sprite;
}

void SpriteCache::ForgetUnused() {
    std::erase_if(_byPath, [](const auto& known) { return known.second.expired(); });
}

void ReadValue(const Value& value, Sprite& target) {
    const auto path = Fields::IsNull(value) ? "" : Fields::Make<std::string>(value);
    target = path.empty() ? nullptr : LoadSprite(path);
    if (!target && !path.empty()) Fault("there is no picture \"" + path + "\"");
}

}  // namespace Engine
