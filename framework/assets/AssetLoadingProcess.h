#pragma once
#include "engine/scene/Owner.h"
#include "framework/assets/AssetRequest.h"

#include <deque>

namespace Tessane {

class AssetsCache;
class AssetWebProvider;

// Passes requests to the provider, a limited number at a time, those that need no download first. They start at the
// dispatcher's next drain, never inside a call. The sprites that they yield go to the cache.
class AssetLoadingProcess : public Owner {
public:
    AssetLoadingProcess(LoggerWrapper logger, AssetWebProvider& provider, AssetsCache& cache, std::uint32_t limit);

    AssetRef AddAssetRequest(const AssetInfo& info);  // dropped when nobody holds the handle at its turn

    void Pause() { _isPaused = true; }  // those in progress go on
    void Resume();

    int LoadingCount() const { return static_cast<int>(_queue.size()); }  // those that wait
    bool IsCurrentlyLoadingAsset() const { return !_inProgress.empty(); }

private:
    void Wake();
    void CheckAssetsToLoad();
    void RequestCompleted(const AssetRequest& request, const LoadedAssets& assets);

    const LoggerWrapper _logger;
    AssetWebProvider& _provider;
    AssetsCache& _cache;
    const std::uint32_t _limit;
    std::deque<std::shared_ptr<AssetRequest>> _queue;
    std::vector<std::shared_ptr<AssetRequest>> _inProgress;
    bool _isPaused = false;
};

}  // namespace Tessane
