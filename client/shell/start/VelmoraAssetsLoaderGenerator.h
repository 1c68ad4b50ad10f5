#pragma once
#include "framework/assets/AssetsLoaderGenerator.h"

namespace Velmora {

// The game's side of the asset service: it fetches the lists of graphics files from the game server, finds files in
// them by id or short name, and holds the login back until they are current.
class VelmoraAssetsLoaderGenerator final : public AssetsLoaderGenerator, public IFileIdToAssetConverter {
public:
    // Both look in the list of the device's own quality only.
    std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const override;
    AssetInfo Convert(const std::string& shortName) const override;

private:
    struct FileData {
        std::uint64_t Id = 0;
        std::string Name, ShortName;
    };

    void OnWake() override;

    std::string StreamingAssetsInstalledVersion() const override;
    void SetStreamingAssetsInstalledVersion(const std::string& version) override;
    const IFileIdToAssetConverter* GetConverter() const override { return this; }
    DeviceGraphicsQuality GetQuality() const override { return DeviceMemoryProfile::DeviceMemoryQuality(); }
    std::string GetAssetsServerUrl() const override;
    std::int64_t GetFilesUpdatedTimestamp() const override;
    int GetSpriteCacheSizeMB() const override { return 2; }
    void DownloadQualityGraphicsList(DeviceGraphicsQuality quality,
                                     Tessane::GraphicFilesHelper::ListCallback onDownloaded) override;
    std::string GameVersion() const override;

    Tessane::GraphicFilesHelper::FileList TakeList(DeviceGraphicsQuality quality);
    const std::vector<FileData>& DeviceFiles() const;
    void DownloadAndContinue(Callback<> onFinishAlways);
    Routine ContinueWithList(Callback<> onFinishAlways);
    bool IsListKeeperIdle() const;
    void AbandonUpdate();

    std::map<DeviceGraphicsQuality, std::vector<FileData>> _files;
    bool _isListRefused = false;  // the one asked for last
    Latest _waitCoroutine;
};

}  // namespace Velmora
