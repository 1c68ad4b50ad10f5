#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"

namespace Velmora {

// Finds a sprite again for as long as somebody else holds it.
class SpriteCache {
public:
    void Add(const std::string& key, const Sprite& sprite);  // an empty key is ignored
    Sprite TryGet(const std::string& key) const;             // none when it is unknown or gone

private:
    std::unordered_map<std::string, std::weak_ptr<const Picture>> _cache;
};

}  // namespace Velmora
