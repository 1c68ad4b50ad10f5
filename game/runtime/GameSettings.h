#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

#include <memory>

namespace Velmora {

// One kind of HTTP call.
struct RestClientConfig {
    // Failures with these statuses are logged as information, all others as warnings.
    std::vector<int> NeglectStatusCodes = Field("NeglectStatusCodes", std::vector{408, 504, 502});
    int TimeoutSeconds = Field("TimeoutSeconds", 10);  // of one attempt
    int Retries = Field("Retries", 3);
    int RetrySecondsDelay = Field("RetrySecondsDelay", 1);
};

// content/GameSettings.json.
struct GameSettings {
    // None when the file is missing: each user has a fallback of its own. Main thread only.
    static std::shared_ptr<const GameSettings> Get();
    const std::string& StoreUrl() const;  // of this device's platform

    int ShowNetworkErrorDelaySec = Field("ShowNetworkErrorDelaySec", 3);  // how long an error lasts before it shows
    RestClientConfig AvatarsDownload = Field("AvatarsDownload");
    RestClientConfig AvatarsUpload = Field("AvatarsUpload");
    RestClientConfig MessagesAssetsDownload = Field("MessagesAssetsDownload");
    int OnlineLastTimestampDelaySec = Field("OnlineLastTimestampDelaySec", 60);  // online if seen less long ago
    std::string AndroidStoreURL = Field("AndroidStoreURL");
    std::string IOSStoreURL = Field("IOSStoreURL");
    // "user:password". A deployment fills it in; it stays empty in the repository.
    std::string AvatarsUploadCredentials = Field("AvatarsUploadCredentials");
};

}  // namespace Velmora
