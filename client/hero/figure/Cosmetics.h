// How both kinds of figure get at items and their files.
#pragma once
#include "framework/assets/AssetHandle.h"

namespace Velmora {

namespace Bridge {
class StaticSkin;
}

namespace Cosmetics {

std::shared_ptr<const Bridge::StaticSkin> FindItem(std::uint64_t id);  // in the catalogue; or null
AssetRef Load(std::uint64_t fileId);  // never null: an id that the list of files lacks gives a failed one
AssetRef SharedBundle();              // "ui_shared", with the figures' own pieces; null until it has loaded

// A Warning if the server has switched "cosmetics_logging" on.
void Log(std::string_view message, std::int64_t playerId, const std::string& details);

}  // namespace Cosmetics
}  // namespace Velmora
