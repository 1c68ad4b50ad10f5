#pragma once
#include "engine/base/Ref.h"
#include "framework/core/device/Locale.h"

namespace Velmora {

class GeoLocalization;

// The device's locale, but with the country that the geolocation service has last named, however long ago.
// Making one asks the service, if content/Tessane/IpStackSettings.json allows it and the last answer is too old.
class IpStackLocale final : public ILocale {
public:
    IpStackLocale();  // once for each service locator

    std::optional<std::string> CountryCode() const override;
    std::optional<std::string> LanguageCode() const override { return _deviceLocale.LanguageCode(); }
    std::optional<std::string> TimeZoneName() const override { return _deviceLocale.TimeZoneName(); }

private:
    DeviceLocale _deviceLocale;
    Ref<GeoLocalization> _geoLocalization;  // missing without the settings
};

}  // namespace Velmora
