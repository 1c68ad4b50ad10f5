#include "framework/assets/StreamingAssetInfo.h"

#include "engine/content/Package.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/core/utils/JsonText.h"

#include <algorithm>
#include <fmt/format.h>

namespace Tessane {

std::optional<std::vector<StreamingAssetInfo>> GetAssetsPaths(const ILogger& logger) {
    const std::string name = fmt::format("{}.json", AssetsConfig::INCLUDED_BUNDLES_TEXT_ASSET);
    const auto text = Package::Current().Read(name);
    if (!text) return std::nullopt;
    try {
        return Json::FromText<std::vector<StreamingAssetInfo>>(*text);
    } catch (const std::exception& error) {
        logger.Error("cannot read " + name + ": " + error.what());
        return std::nullopt;
    }
}

std::string PathInPackage(std::string_view fileName) {
    std::string path = (std::string(AssetsConfig::STREAMING_ASSETS_DIR) + '/').append(fileName);
    std::ranges::transform(path, path.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return path;
}

std::string InstalledPath(std::string_view fileName) {
    return std::filesystem::path(AssetsConfig::INSTALLED_ASSETS_DIR) / std::filesystem::path(fileName).filename();
}

}  // namespace Tessane
