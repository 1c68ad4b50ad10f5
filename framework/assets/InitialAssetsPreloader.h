#pragma once
#include "engine/scene/Component.h"
#include "framework/assets/AssetInfo.h"
#include "framework/core/log/ILogger.h"

#include <set>

namespace Tessane {

class ServiceLocator;

// Also an event: the asset has arrived, or has failed. One that doesn't block is announced when its load begins.
struct AssetToPreload {
    Tessane::AssetInfo AssetInfo;
    bool IsBlocking = false;
};

// Loads what the first screens need, before the player logs in, and keeps it for the run. The service may be missing.
class InitialAssetsPreloader : public Owner {
public:
    // The converter must outlive it.
    InitialAssetsPreloader(const IFileIdToAssetConverter& converter, const ILogger& logger);

    // Asked at each start and full restart, and answered when no blocking asset is on its way any more, which may be
    // at once. A start that has been interrupted waits for the same load as the next one. What has failed is tried
    // again.
    virtual void PreloadAssets(Callback<> onFinish);
    bool AreAllAssetsPreloaded() const { return _hasStarted && _pending.empty(); }

protected:
    virtual std::vector<AssetToPreload> GetAssetsToPreload() const = 0;

    const IFileIdToAssetConverter& Converter;

private:
    void LoadAssets();
    void OnAssetPreloaded(std::uint64_t fileId);
    void DropPending(std::uint64_t fileId);
    Routine WaitForAssets(Callback<> onFinish);

    const LoggerWrapper _logger;
    bool _hasStarted = false;
    std::vector<AssetToPreload> _pending;
    std::set<std::uint64_t> _loaded;  // or on their way
};

// Makes the preloader when the scene starts. The game derives from both.
class InitialAssetsPreloaderGenerator : public Component {
protected:
    virtual const IFileIdToAssetConverter& GetConverter() const = 0;
    // Makes the game's preloader and registers it: locator.KeepService<InitialAssetsPreloader>(...).
    virtual void Create(ServiceLocator& locator, const IFileIdToAssetConverter& converter, const ILogger& logger) = 0;

    void OnStart() override;
};

}  // namespace Tessane
