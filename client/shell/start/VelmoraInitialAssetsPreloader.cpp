// What the game loads before the login. Only the scene names these classes.
#include "client/shell/start/VelmoraAssetsLoaderGenerator.h"
#include "engine/content/Registered.h"
#include "framework/assets/InitialAssetsPreloader.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {

// Names the assets to preload by short name. The converter searches the list for the device's
// quality, so that list must have arrived before the question is asked; otherwise the entry holds
// a default AssetInfo.
class VelmoraInitialAssetsPreloader final : public InitialAssetsPreloader {
public:
    using InitialAssetsPreloader::InitialAssetsPreloader;

private:
    std::vector<AssetToPreload> GetAssetsToPreload() const override {
        return {{.AssetInfo = Converter.Convert("ui_shared"), .IsBlocking = true}};
    }
};

class VelmoraInitialAssetsPreloaderGenerator final : public InitialAssetsPreloaderGenerator {
    const IFileIdToAssetConverter& GetConverter() const override { return *_converter; }
    // The locator takes ownership of the preloader. The converter passed in is ignored in favour
    // of the one from the field.
    void Create(ServiceLocator& locator, const IFileIdToAssetConverter&, const ILogger& logger) override {
        locator.KeepService<InitialAssetsPreloader>(
            std::make_unique<VelmoraInitialAssetsPreloader>(GetConverter(), logger));
    }

    // Must be set in the scene, since GetConverter dereferences it untested.
    Ref<VelmoraAssetsLoaderGenerator> _converter = Field("_converter");
};

static const Registered<VelmoraInitialAssetsPreloaderGenerator> registered;

}  // namespace Velmora
