/*
 * Reaches the catalogue, the asset files and the log through the game's services. The game data
 * and the asset loader may be missing, and the lookups then give null or an empty handle. An id of
 * 0 stands for no item or file and is not looked up.
 */
#include "client/hero/figure/Cosmetics.h"

#include "client/shell/GameServices.h"
#include "framework/assets/AssetsLoader.h"
#include "game/model/Root.h"

#include <fmt/format.h>

namespace Velmora::Cosmetics {

std::shared_ptr<const Bridge::StaticSkin> FindItem(std::uint64_t id) {
    const auto data = GameServices::Data();
    return data && id != 0 ? data->StaticSkins.Get(id) : nullptr;
}

AssetRef Load(std::uint64_t fileId) {
    const auto assets = GameServices::TryGetService<AssetsLoader>();
    return assets && fileId != 0 && assets->HasAsset(fileId) ? assets->LoadAssetAsync(fileId)
                                                             : AssetHandle::EmptyAssetHandle();
}

AssetRef SharedBundle() {
    if (const auto assets = GameServices::TryGetService<AssetsLoader>())
        for (const AssetRef& handle : assets->GetAllHandles())
            if (const auto& bundle = handle->Resource().Bundle; bundle && bundle->Name == "ui_shared") return handle;
    return nullptr;
}

void Log(std::string_view message, std::int64_t playerId, const std::string& details) {
    const std::string player = fmt::format("player id: {}", playerId);
    // Warning gets the player and the details as separate values, Info as lines of one text.
    // Without game data it is Info.
    if (const auto data = GameServices::Data(); data && data->StaticGameSettings.CosmeticsLogging.Value)
        Services::Log().Warning(message, {player, details});
    else
        Services::Log().Info(fmt::format("{}\n{}\n{}", message, player, details));
}

}  // namespace Velmora::Cosmetics
