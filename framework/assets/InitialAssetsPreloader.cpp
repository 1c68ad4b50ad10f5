/*
 * Requests a starting set of assets and calls back once the pending list is empty. PreloadAssets
 * fills the list, LoadAssets requests its entries, and entries leave it when they complete or, if
 * they don't block, as soon as they are requested. The set of loaded ids keeps a later call from
 * asking again for what has arrived or is on its way.
 */
#include "framework/assets/InitialAssetsPreloader.h"

#include "framework/assets/AssetsLoader.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Tessane {

InitialAssetsPreloader::InitialAssetsPreloader(const IFileIdToAssetConverter& converter, const ILogger& logger)
    : Converter(converter), _logger(logger.GetWrapper("INITIAL LOADER")) {}

void InitialAssetsPreloader::PreloadAssets(Callback<> onFinish) {
    _hasStarted = true;
    // Entries left from an earlier call are waited for and not requested again.
    if (_pending.empty()) {
        _pending = GetAssetsToPreload();
        std::erase_if(_pending, [this](const AssetToPreload& entry) { return _loaded.contains(entry.AssetInfo.ID); });
        LoadAssets();
    }
    Run(WaitForAssets(std::move(onFinish)));
}

void InitialAssetsPreloader::LoadAssets() {
    const auto assets = Services::Core()->GetService<AssetsLoader>();
    if (!assets) return;
    for (const AssetToPreload& entry : std::vector(_pending)) {  // a copy: what is loaded already arrives at once
        const std::uint64_t fileId = entry.AssetInfo.ID;
        const AssetRef handle = assets->LoadAssetAsync(entry.AssetInfo);
        assets->Keep(handle);
        // Marked before the callback is added: a load that fails at once would otherwise erase
        // nothing and then be marked as loaded.
        _loaded.insert(fileId);
        handle->OnCompleted(Late([this, fileId, loaded = handle.get()] {
            if (loaded->HasFailed()) _loaded.erase(fileId);
            OnAssetPreloaded(fileId);
        }));
        if (entry.IsBlocking) continue;
        Services::Core()->EventsHub.Rise(entry);
        // A completion that comes later finds no entry and raises no further event.
        DropPending(fileId);
    }
}

void InitialAssetsPreloader::OnAssetPreloaded(std::uint64_t fileId) {
    std::vector<AnyEvent> arrived;
    // Copied before the drop, so listeners hear of the asset when it is no longer pending. If an
    // id is listed twice, both entries give an event, the last one first.
    for (auto entry = _pending.rbegin(); entry != _pending.rend(); ++entry)
        if (entry->AssetInfo.ID == fileId) arrived.push_back(std::make_shared<const AssetToPreload>(*entry));
    DropPending(fileId);
    if (!arrived.empty()) Services::Core()->EventsHub.Rise(std::move(arrived));
    _logger.Info(fmt::format("[InitialAssetsPreloader] assets to preload: {}", _pending.size()));
}

void InitialAssetsPreloader::DropPending(std::uint64_t fileId) {
    std::erase_if(_pending, [&](const AssetToPreload& entry) { return entry.AssetInfo.ID == fileId; });
}

Routine InitialAssetsPreloader::WaitForAssets(Callback<> onFinish) {
    // Watches the shared list, so overlapping calls can wait for the same load and each still gets
    // its own callback.
    co_await Until([this] { return AreAllAssetsPreloaded(); });
    onFinish();
}

void InitialAssetsPreloaderGenerator::OnStart() {
    if (const auto locator = Services::Core())
        Create(*locator, GetConverter(), locator->Logger.GetWrapper("INITIAL ASSETS"));
}

}  // namespace Tessane
