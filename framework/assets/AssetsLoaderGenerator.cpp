/*
 * Builds the parts of the asset service in one structure when the component starts, and hands them
 * the game's answers. If the core services aren't initialised at that moment, no parts are made,
 * and the public methods then answer without them.
 */
#include "framework/assets/AssetsLoaderGenerator.h"

#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetWebProvider.h"
#include "framework/assets/AssetsCache.h"
#include "framework/assets/AssetsLoader.h"

namespace Tessane {

// Each refers only to those above it.
struct AssetsLoaderGenerator::Parts {
    // Quality, cache size and version are read once, here. The timestamp, the server address and
    // the list download are bound as callbacks to the component, which therefore has to outlive
    // the parts.
    explicit Parts(AssetsLoaderGenerator& game)
        : GraphicsList(std::bind_front(&AssetsLoaderGenerator::GetFilesUpdatedTimestamp, &game), game.GetQuality(),
                       std::bind_front(&AssetsLoaderGenerator::DownloadQualityGraphicsList, &game)),
          Reader(Logger, game._bundleUnloadHelper),
          Provider(Logger, AssetsConfig::Get(), Reader, GraphicsList,
                   std::bind_front(&AssetsLoaderGenerator::GetAssetsServerUrl, &game)),
          Cache(Logger.GetWrapper("SPRITE_CACHE"), game.GetSpriteCacheSizeMB()),
          Installer(Logger.GetWrapper("LOADER"), &game, game.GameVersion()),
          Loader(Logger, Provider, game.GetConverter(), Cache, Installer) {
        Logger.Info("ASSET PROVIDER: AssetWebProvider");
    }

    // Members are built in this order and destroyed in reverse, so the loader goes before the
    // provider, cache and installer that it refers to.
    const LoggerWrapper Logger = Services::Log("ASSETS");
    Tessane::GraphicFilesHelper GraphicsList;
    AssetFileReader Reader;
    AssetWebProvider Provider;
    AssetsCache Cache;
    StreamingAssetsInstaller Installer;
    AssetsLoader Loader;
};

// Defined here, where Parts is complete, because unique_ptr needs the full type to destroy it.
AssetsLoaderGenerator::AssetsLoaderGenerator() = default;
AssetsLoaderGenerator::~AssetsLoaderGenerator() = default;

void AssetsLoaderGenerator::OnStart() {
    if (Services::Initialized()) _parts = std::make_unique<Parts>(*this);
}

bool AssetsLoaderGenerator::UpdateGraphicsListIfRequired(Callback<> onFinished) {
    if (_parts) return _parts->GraphicsList.UpdateIfRequired(std::move(onFinished));
    onFinished();
    return false;
}

GraphicFilesHelper* AssetsLoaderGenerator::GraphicFilesHelper() const {
    return _parts ? &_parts->GraphicsList : nullptr;
}

}  // namespace Tessane
