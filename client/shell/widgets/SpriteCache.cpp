/*
 * Maps keys to sprites through weak references, so the cache itself keeps no sprite alive.
 */
#include "client/shell/widgets/SpriteCache.h"

namespace Velmora {

void SpriteCache::Add(const std::string& key, const Sprite& sprite) {
    if (!key.empty()) _cache[key] = sprite;
}

Sprite SpriteCache::TryGet(const std::string& key) const {
    const auto known = _cache.find(key);
    // A sprite that is gone locks to null; its entry stays until Add overwrites it.
    return known == _cache.end() ? nullptr : known->second.lock();
}

}  // namespace Velmora
