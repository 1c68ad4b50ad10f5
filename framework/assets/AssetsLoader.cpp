/*
 * Hands out shared asset handles by file id, trying in turn a handle that is still alive, the
 * sprite cache and a new load request. The handle map holds weak references, so a handle lives as
 * long as a caller, the kept set or a running pre-download holds it. Better files announced by the
 * provider go to the cache first and then to the living handle. Installation is meant to come
 * before the first load; an earlier request only logs a warning and goes on.
 */
#include "framework/assets/AssetsLoader.h"

#include "framework/assets/AssetWebProvider.h"
#include "framework/assets/AssetsCache.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/StreamingAssetsInstaller.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

AssetsLoader::AssetsLoader(const ILogger& logger, AssetWebProvider& provider, const IFileIdToAssetConverter* converter,
                           AssetsCache& cache, StreamingAssetsInstaller& installer)
    : AssetProvider(provider),
      LoadingProcess(logger.GetWrapper("WEB_ASSETS"), provider, cache, AssetsConfig::Get().MaxConcurrentAssetsLoading),
      _logger(logger.GetWrapper("LOADER")),
      _cacheLogger(logger.GetWrapper("SPRITE_CACHE")),
      _converter(converter),
      _cache(cache),
      _installer(installer) {
    Listen(provider.OnBetterFile, &AssetsLoader::TakeBetterFile);
    // Comes last, so that whoever finds the service gets one whose members are set.
    Services::Core()->AddService(this);
}

AssetRef AssetsLoader::LoadAssetAsync(std::uint64_t fileId) {
    // A failed conversion becomes a default AssetInfo and takes the normal path, so the caller
    // gets a handle and not null.
    return LoadAssetAsync(Convert(fileId, /*raiseErrorOnFail=*/true).value_or(AssetInfo()));
}

AssetRef AssetsLoader::LoadAssetAsync(const AssetInfo& info) {
    CheckInstalledAssets();
    // The order keeps to one handle per id: a living one is shared before the cache or a request
    // can make another.
    AssetRef handle = FindHandle(info.ID);
    if (!handle) handle = HandleFromCache(info);
    if (!handle && info.NamesAFile()) handle = LoadingProcess.AddAssetRequest(info);
    if (handle) {
        // Replaces an entry whose handle has expired; for a handle that was just found in the map
        // it changes nothing.
        _handles[info.ID] = handle;
    } else {
        // Stays out of the map, so a later request with the same id tries again instead of meeting
        // this failed handle.
        handle = std::make_shared<AssetHandle>(_logger, info);
        handle->SetResource({}, AssetSource::Unknown);
    }
    return handle;
}

AssetRef AssetsLoader::TryLoadAssetAsync(std::uint64_t fileId) {
    const auto info = Convert(fileId, /*raiseErrorOnFail=*/false);
    // Null stands for a failed conversion only. An id that converts but names no file still gives
    // a failed handle.
    return info ? LoadAssetAsync(*info) : nullptr;
}

bool AssetsLoader::HasAsset(std::uint64_t fileId) const {
    CheckInstalledAssets();
    const auto info = Convert(fileId, /*raiseErrorOnFail=*/false);
    return info && info->NamesAFile();
}

void AssetsLoader::Keep(AssetRef handle) {
    // A second call for the same handle ends here, so it adds no second callback.
    if (!_kept.insert(handle).second) return;
    // Captures a raw pointer, since a shared one inside the handle's own callback would keep the
    // handle alive in a cycle. The set owns the handle until the erase.
    handle->OnCompleted(Late([this, kept = handle.get()] {
        if (kept->HasFailed()) _kept.erase(kept->shared_from_this());
    }));
}

void AssetsLoader::PreDownload(std::uint64_t fileId, Callback<> onCompleted) {
    if (const auto info = Convert(fileId, /*raiseErrorOnFail=*/true)) PreDownload(*info, std::move(onCompleted));
}

void AssetsLoader::PreDownload(const std::string& shortName, Callback<> onCompleted) {
    if (CheckConverter()) PreDownload(_converter->Convert(shortName), std::move(onCompleted));
}

void AssetsLoader::PreDownload(const AssetInfo& info, Callback<> onCompleted) {
    if (AssetProvider.IsCachedLocally(info)) return onCompleted();
    // Held here and not by its own callback, which would keep it for ever if the load never ended.
    const AssetRef handle = LoadAssetAsync(info);
    // Entered before the callback is added: a handle that is complete already may answer at once,
    // and its erase would then run before the insert and leave the handle held.
    _preDownloading.insert(handle);
    handle->OnCompleted(Late([this, loaded = handle.get(), onCompleted] {
        _preDownloading.erase(loaded->shared_from_this());
        onCompleted();
    }));
}

Routine AssetsLoader::Install(Callback<float> progress) { return _installer.Install(std::move(progress)); }

void AssetsLoader::PauseLoading() {
    _logger.Info("pausing assets loading");
    LoadingProcess.Pause();
}

void AssetsLoader::ResumeLoading() {
    _logger.Info("resuming assets loading");
    LoadingProcess.Resume();
}

std::vector<AssetRef> AssetsLoader::GetAllHandles() const {
    std::vector<AssetRef> handles;
    // Expired entries are skipped but stay in the map, so the result can be shorter than the map.
    for (const auto& [id, entry] : _handles)
        if (AssetRef handle = entry.lock()) handles.push_back(std::move(handle));
    return handles;
}

bool AssetsLoader::CheckConverter() const {
    if (!_converter) _logger.Error("no file converter");
    return _converter != nullptr;
}

void AssetsLoader::CheckInstalledAssets() const {
    if (!_installer.Installed())
        _logger.Warning("streaming assets not installed, run installation first (AssetsLoader.Install)");
}

std::optional<AssetInfo> AssetsLoader::Convert(std::uint64_t fileId, bool raiseErrorOnFail) const {
    // The flag reaches the converter only; a missing converter is logged whatever its value.
    return CheckConverter() ? _converter->Convert(fileId, raiseErrorOnFail) : std::nullopt;
}

AssetRef AssetsLoader::FindHandle(std::uint64_t fileId) const {
    const auto entry = _handles.find(fileId);
    // Null covers both an id that was never entered and one whose handle has died, and the caller
    // treats them alike.
    return entry == _handles.end() ? nullptr : entry->second.lock();
}

AssetRef AssetsLoader::HandleFromCache(const AssetInfo& info) {
    Sprite sprite = _cache.GetFromCache(info.ID);
    if (!sprite) return nullptr;
    _cacheLogger.Info("getting asset handle for: " + info.ToString());
    const auto handle = std::make_shared<AssetHandle>(_cacheLogger, info);
    // Filled before it is returned, so a cache hit reaches the caller without a load request.
    handle->SetResource(LoadedAssets(std::move(sprite)), AssetSource::Cache);
    return handle;
}

// Goes by the id, not by the handle that was given the stand-in: that handle may be gone, and a new one may serve the
// poor copy from the cache.
void AssetsLoader::TakeBetterFile(const AssetRef& better) {
    const std::uint64_t id = better->Info().ID;
    // Only sprites go to the cache. Another kind of asset skips this step and can still reach the
    // handle below.
    if (const Sprite sprite = better->GetAsset<Sprite>()) {
        _logger.Info("updating resource in cache: " + std::to_string(id));
        _cache.UpdateCache(id, sprite);
    }
    // A handle that hasn't completed is left to its own load.
    if (const AssetRef shown = FindHandle(id); shown && shown->IsCompleted()) shown->UpdateResource(*better);
}

}  // namespace Tessane
