#pragma once
#include "engine/scene/Component.h"
#include "framework/assets/AssetBundleUnloadHelper.h"
#include "framework/assets/AssetInfo.h"
#include "framework/assets/GraphicFilesHelper.h"
#include "framework/assets/StreamingAssetsInstaller.h"

namespace Tessane {

// Builds the asset service when it starts, and keeps it and all its parts. The game derives from it, and answers what
// depends on the game.
class AssetsLoaderGenerator : public Component, public IStreamingAssetsInstalledSetting {
public:
    AssetsLoaderGenerator();
    ~AssetsLoaderGenerator() override;

    // True: an update has started, and `onFinished` is called at its end. False: nothing has started and there is no
    // call, except before the component has started: then the call comes at once.
    bool UpdateGraphicsListIfRequired(Callback<> onFinished = {});
    Tessane::GraphicFilesHelper* GraphicFilesHelper() const;  // null before the component has started

protected:
    void OnStart() override;

    virtual const IFileIdToAssetConverter* GetConverter() const = 0;  // must live as long as this component
    virtual DeviceGraphicsQuality GetQuality() const = 0;
    virtual std::string GetAssetsServerUrl() const = 0;         // asked before each download; empty: not known
    virtual std::int64_t GetFilesUpdatedTimestamp() const = 0;  // the server's, of its file lists; 0: none
    virtual int GetSpriteCacheSizeMB() const = 0;
    virtual void DownloadQualityGraphicsList(DeviceGraphicsQuality quality,
                                             Tessane::GraphicFilesHelper::ListCallback onDownloaded) = 0;
    virtual std::string GameVersion() const = 0;

private:
    struct Parts;

    Ref<AssetBundleUnloadHelper> _bundleUnloadHelper = Field("_bundleUnloadHelper", SameObject);
    std::unique_ptr<Parts> _parts;
};

}  // namespace Tessane
