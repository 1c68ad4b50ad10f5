#pragma once
#include "engine/content/Field.h"
#include "framework/core/Services.h"
#include "framework/net/storage/JsonFileLocalDataStorage.h"

namespace Tessane {
struct HttpAnswer;
}

namespace Velmora {

// content/Tessane/IpStackSettings.json.
struct IpStackSettings {
    bool IsEnabled = Field("IsEnabled", false);
    std::string AccessKey = Field("AccessKey");       // a secret: a deployment fills it in
    int ExpirationDays = Field("ExpirationDays", 7);  // 0 or less: an answer holds for ever
    std::string Endpoint = Field("Endpoint");         // the address of the check, without a query
};

// Asks a web service in which country the player's address lies, and keeps the answer on the device.
class GeoLocalization final : public Owner {
public:
    explicit GeoLocalization(IpStackSettings config);

    void Get();                       // asks, unless it is switched off, is asking, or has an answer that still holds
    std::string CountryCode() const;  // also one that has expired; empty when there never was one

private:
    bool HasExpired() const;
    void OnAnswer(const HttpAnswer& answer);

    const LoggerWrapper _logger = Services::Log("GEO_LOC");
    const IpStackSettings _config;
    bool _requestInProgress = false;
    JsonFileLocalDataStorage _storage;
};

}  // namespace Velmora
