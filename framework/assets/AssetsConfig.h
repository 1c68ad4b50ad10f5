#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

namespace Tessane {

// content/Tessane/AssetsConfig.json.
struct AssetsConfig {
    // When the file is missing: an Error, and the defaults, but with no status neglected.
    static AssetsConfig Get();

    static constexpr const char* ASSETS_DIR = "assets";                      // downloads, in the data folder
    static constexpr const char* INSTALLED_ASSETS_DIR = "assets_installed";  // copies of the shipped files, there too
    static constexpr const char* INCLUDED_BUNDLES_TEXT_ASSET = "bundles_included";  // lists the shipped files
    static constexpr const char* STREAMING_ASSETS_DIR = "bundles_included";         // holds them, in the package

    std::uint32_t MaxConcurrentAssetsLoading = Field("_maxConcurrentAssetsLoading", 20);
    std::uint32_t MaxConcurrentAssetsDownloading = Field("_maxConcurrentAssetsDownloading", 5);
    std::uint32_t WaitFramesBeforeAssetUnloadAndUpdate = Field("_waitFramesBeforeAssetUnloadAndUpdate", 2);
    int DownloadingTimeoutSec = Field("_downloadingTimeoutSec", 20);  // of one attempt
    int DownloadingRetries = Field("_downloadingRetries", 3);
    int RetryDelayMS = Field("_retryDelayMS", 1000);
    // Downloads that fail with one of these are no Error.
    std::vector<int> NeglectStatusCodes = Field("_neglectStatusCodes", std::vector{408, 504, 502});
};

}  // namespace Tessane
