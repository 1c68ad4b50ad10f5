#include "framework/assets/AssetLoadingProcess.h"

#include "framework/assets/AssetWebProvider.h"
#include "framework/assets/AssetsCache.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

AssetLoadingProcess::AssetLoadingProcess(LoggerWrapper logger, AssetWebProvider& provider, AssetsCache& cache,
                                         std::uint32_t limit)
    : _logger(std::move(logger)), _provider(provider), _cache(cache), _limit(std::max(limit, 1u)) {}

AssetRef AssetLoadingProcess::AddAssetRequest(const AssetInfo& info) {
    const auto handle = std::make_shared<AssetHandle>(_logger, info);
    const auto request = std::make_shared<AssetRequest>(_logger, handle, _provider.IsCachedLocally(info));
    const auto place =
        request->IsCachedLocally ? std::ranges::find(_queue, false, &AssetRequest::IsCachedLocally) : _queue.end();
    _queue.insert(place, request);
    Wake();
    return handle;
}

void AssetLoadingProcess::Resume() {
    _isPaused = false;
    Wake();
}

void AssetLoadingProcess::Wake() {
    if (_queue.empty()) return;
    Services::Core()->Dispatcher.TryExecuteOnMainThreadAsync(Callback<>(Late(&AssetLoadingProcess::CheckAssetsToLoad)));
}

void AssetLoadingProcess::CheckAssetsToLoad() {
    if (Services::Core()->Dispatcher.IsAppShuttingDown()) return;
    while (!_isPaused && !_queue.empty() && _inProgress.size() < _limit) {
        const auto request = std::move(_queue.front());
        _queue.pop_front();
        if (request->IsReleased()) continue;

        request->OnCompleted =
            Late([this, ended = request.get()](const LoadedAssets& assets) { RequestCompleted(*ended, assets); });
        _inProgress.push_back(request);
        _provider.Load(request);
    }
}

void AssetLoadingProcess::RequestCompleted(const AssetRequest& request, const LoadedAssets& assets) {
    _cache.AddToCache(request.Info().ID, AssetAs<Sprite>(assets.Main));
    std::erase_if(_inProgress, [&](const auto& running) { return running.get() == &request; });
    Wake();
}

}  // namespace Tessane
