#pragma once
#include "framework/assets/AssetsLoaderGenerator.h"

namespace Tessane {

// What the game would know, as plain data that a test may change at any time.
struct TestAssetsSetup {
    struct File {
        std::uint64_t Id = 0;
        std::string Name, ShortName;
    };
    using Lists = std::map<DeviceGraphicsQuality, std::map<std::uint64_t, File>>;

    static Lists PackedFiles();  // those that the build has made for the local server

    Lists Files = PackedFiles();
    std::int64_t Timestamp = 1;
    std::string ServerUrl, InstalledVersion, GameVersion = "0.0.0.1";
    DeviceGraphicsQuality Quality = DeviceGraphicsQuality::Quality100;
    bool HasConverter = true;
};

// Stands in for the game's generator. Its lists come at once.
class TestAssetsGenerator final : public AssetsLoaderGenerator, private IFileIdToAssetConverter {
public:
    // With an unload helper, on a new object. It starts with the next frame.
    static TestAssetsGenerator& AddTo(SceneObject& parent, std::shared_ptr<TestAssetsSetup> setup);

    std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const override;
    AssetInfo Convert(const std::string& shortName) const override;
    const IFileIdToAssetConverter* GetConverter() const override { return _setup->HasConverter ? this : nullptr; }

private:
    std::string StreamingAssetsInstalledVersion() const override { return _setup->InstalledVersion; }
    void SetStreamingAssetsInstalledVersion(const std::string& version) override { _setup->InstalledVersion = version; }
    DeviceGraphicsQuality GetQuality() const override { return _setup->Quality; }
    std::string GetAssetsServerUrl() const override { return _setup->ServerUrl; }
    std::int64_t GetFilesUpdatedTimestamp() const override { return _setup->Timestamp; }
    int GetSpriteCacheSizeMB() const override { return 2; }
    std::string GameVersion() const override { return _setup->GameVersion; }
    void DownloadQualityGraphicsList(DeviceGraphicsQuality quality,
                                     Tessane::GraphicFilesHelper::ListCallback onDownloaded) override;

    std::shared_ptr<TestAssetsSetup> _setup;
};

}  // namespace Tessane
