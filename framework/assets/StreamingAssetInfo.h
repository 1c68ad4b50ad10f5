// The files that are shipped in the package, as the installer and the loader both see them.
#pragma once
#include "framework/core/log/ILogger.h"

#include <optional>

namespace Tessane {

struct StreamingAssetInfo {
    std::uint64_t Id = 0;
    std::int32_t Quality = 0;
    std::string FileName;

    static void List(auto member) {
        member("Id", &StreamingAssetInfo::Id);
        member("Quality", &StreamingAssetInfo::Quality);
        member("FileName", &StreamingAssetInfo::FileName);
    }
};

// The package's list. None when it has no list, or one that cannot be read, which is logged.
std::optional<std::vector<StreamingAssetInfo>> GetAssetsPaths(const ILogger& logger);

std::string PathInPackage(std::string_view fileName);  // always in lower case
std::string InstalledPath(std::string_view fileName);  // below the data folder

}  // namespace Tessane
