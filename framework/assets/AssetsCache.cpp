#include "framework/assets/AssetsCache.h"

#include "framework/core/utils/StringUtils.h"
#include "framework/ui/widgets/Texture2DExtensions.h"

#include <algorithm>

namespace Tessane {
namespace {

std::string Readable(std::int64_t bytes) { return StringUtils::BytesToHumanReadable(bytes, 1); }

}  // namespace

AssetsCache::AssetsCache(LoggerWrapper logger, int megabytes)
    : _logger(std::move(logger)), _maximumBytes(std::int64_t{megabytes} << 20) {
    _logger.Info("cache size (MB): " + Readable(_maximumBytes));
}

Sprite AssetsCache::GetFromCache(std::uint64_t fileId) {
    if (const auto hit = std::ranges::find(_entries, fileId, &CachedSprite::ID); hit != _entries.end()) {
        std::rotate(hit, hit + 1, _entries.end());
        return _entries.back().CachedData;
    }
    const auto weak = _weakReferences.find(fileId);
    if (weak == _weakReferences.end()) return {};
    Sprite sprite = weak->second.lock();
    if (!sprite) _weakReferences.erase(weak);
    return sprite;
}

bool AssetsCache::AddToCache(std::uint64_t fileId, const Sprite& sprite) {
    if (fileId == 0 || !sprite) return false;
    _weakReferences[fileId] = sprite;
    if (!ContainsCachedAsset(fileId)) {
        _entries.push_back({fileId, sprite, Texture2DExtensions::GetMemoryUsageBytes(sprite)});
        Trim();
    }
    return true;
}

bool AssetsCache::UpdateCache(std::uint64_t fileId, const Sprite& sprite) {
    if (fileId == 0 || !sprite) return false;
    _weakReferences[fileId] = sprite;
    const bool wasKept = std::erase_if(_entries, [&](const CachedSprite& entry) { return entry.ID == fileId; }) > 0;
    return wasKept && AddToCache(fileId, sprite);
}

bool AssetsCache::ContainsCachedAsset(std::uint64_t fileId) const {
    return std::ranges::find(_entries, fileId, &CachedSprite::ID) != _entries.end();
}

std::map<std::uint64_t, Sprite> AssetsCache::GetAllLoadedAssets() const {
    std::map<std::uint64_t, Sprite> sprites;
    for (const CachedSprite& entry : _entries) sprites[entry.ID] = entry.CachedData;
    return sprites;
}

std::int64_t AssetsCache::CurrentCacheSizeBytes() const {
    std::int64_t bytes = 0;
    for (const CachedSprite& entry : _entries) bytes += entry.SizeInBytes;
    return bytes;
}

void AssetsCache::Trim() {
    const std::int64_t before = CurrentCacheSizeBytes();
    _logger.Info("current size: " + Readable(before));
    if (before < _maximumBytes) return;

    // Down to half, so that it is seldom needed.
    std::int64_t kept = before;
    auto firstKept = _entries.begin();
    for (; firstKept != _entries.end() && kept > _maximumBytes / 2; ++firstKept) kept -= firstKept->SizeInBytes;
    _entries.erase(_entries.begin(), firstKept);
    _logger.Info("releasing cache size, prev size: " + Readable(before) + " current size: " + Readable(kept));
}

}  // namespace Tessane
