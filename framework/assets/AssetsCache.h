#pragma once
#include "engine/canvas/Sprite.h"
#include "framework/core/log/ILogger.h"

#include <map>

namespace Tessane {

// Keeps the sprites that were used last, by file id. Once it is full it drops the oldest, down to half its size. A
// dropped sprite is still found as long as anything else holds it. Main thread only.
class AssetsCache {
public:
    AssetsCache(LoggerWrapper logger, int megabytes);

    Sprite GetFromCache(std::uint64_t fileId);                    // a hit becomes the newest
    bool AddToCache(std::uint64_t fileId, const Sprite& sprite);  // false for id 0 and for none; a kept sprite stays
    // For a better copy. False when the id is not kept: the copy is then found only while something holds it.
    bool UpdateCache(std::uint64_t fileId, const Sprite& sprite);
    void ForceClearAll() { _entries.clear(); }

    bool ContainsCachedAsset(std::uint64_t fileId) const;  // these three know only what is kept
    std::map<std::uint64_t, Sprite> GetAllLoadedAssets() const;
    std::int64_t CurrentCacheSizeBytes() const;

private:
    struct CachedSprite {
        std::uint64_t ID;
        Sprite CachedData;
        std::int64_t SizeInBytes;
    };

    void Trim();

    LoggerWrapper _logger;
    std::int64_t _maximumBytes;
    std::vector<CachedSprite> _entries;  // the oldest first
    std::unordered_map<std::uint64_t, Sprite::weak_type> _weakReferences;
};

}  // namespace Tessane
