#pragma once
#include "framework/assets/AssetLoadingProcess.h"

#include <unordered_map>
#include <unordered_set>

namespace Tessane {

class StreamingAssetsInstaller;

// The asset service: gives any asset by its file id. Services::Core()->GetService<AssetsLoader>(); main thread only.
// Where a shipped file has stood in for a better one, the better one reaches the cache and the handle as soon as it has
// come.
class AssetsLoader : public Owner {
public:
    // Registers itself as a service. All that it is given must outlive it; the converter may be null.
    AssetsLoader(const ILogger& logger, AssetWebProvider& provider, const IFileIdToAssetConverter* converter,
                 AssetsCache& cache, StreamingAssetsInstaller& installer);

    // The one handle of that asset, never null. What names no file gives a failed one.
    [[nodiscard]] AssetRef LoadAssetAsync(std::uint64_t fileId);
    [[nodiscard]] AssetRef LoadAssetAsync(const AssetInfo& info);
    [[nodiscard]] AssetRef TryLoadAssetAsync(std::uint64_t fileId);  // null when the file list lacks the id
    bool HasAsset(std::uint64_t fileId) const;                       // in the file list, with a name
    void Keep(AssetRef handle);  // holds it for the rest of the run, unless it fails

    // Brings the file to the device and calls back, also after a failure: at once when it is there already, and
    // never for an id that the list lacks.
    void PreDownload(std::uint64_t fileId, Callback<> onCompleted = {});
    void PreDownload(const std::string& shortName, Callback<> onCompleted = {});

    Routine Install(Callback<float> progress = {});  // of the shipped files: run it before the first load

    void PauseLoading();
    void ResumeLoading();

    std::vector<AssetRef> GetAllHandles() const;
    bool IsLoading() const { return LoadingCount() > 0 || IsCurrentlyLoadingAsset(); }
    int LoadingCount() const { return LoadingProcess.LoadingCount(); }
    bool IsCurrentlyLoadingAsset() const { return LoadingProcess.IsCurrentlyLoadingAsset(); }

    AssetWebProvider& AssetProvider;
    AssetLoadingProcess LoadingProcess;

private:
    bool CheckConverter() const;
    void CheckInstalledAssets() const;
    std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const;
    AssetRef FindHandle(std::uint64_t fileId) const;
    AssetRef HandleFromCache(const AssetInfo& info);
    void PreDownload(const AssetInfo& info, Callback<> onCompleted);
    void TakeBetterFile(const AssetRef& better);

    const LoggerWrapper _logger, _cacheLogger;
    const IFileIdToAssetConverter* const _converter;
    AssetsCache& _cache;
    StreamingAssetsInstaller& _installer;
    std::unordered_map<std::uint64_t, std::weak_ptr<AssetHandle>> _handles;
    std::unordered_set<AssetRef> _kept, _preDownloading;
};

}  // namespace Tessane
