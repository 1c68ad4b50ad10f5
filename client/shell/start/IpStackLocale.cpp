#include "client/shell/start/IpStackLocale.h"

#include "client/shell/start/GeoLocalization.h"
#include "engine/content/SettingsFile.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {

namespace {

const SettingsFile<IpStackSettings> file{"Tessane/IpStackSettings"};

}  // namespace

IpStackLocale::IpStackLocale() {
    const auto settings = file.Load();
    if (!settings) {
        Services::Log().Warning("missing IP Stack settings");
        return;
    }
    // The locator keeps it: its storage has to end before the locator's tickers do, and a locale ends after them.
    auto geoLocalization = std::make_unique<GeoLocalization>(*settings);
    _geoLocalization = geoLocalization.get();
    Services::Core()->KeepService(std::move(geoLocalization));
    _geoLocalization->Get();
}

std::optional<std::string> IpStackLocale::CountryCode() const {
    const std::string located = _geoLocalization ? _geoLocalization->CountryCode() : "";
    return located.empty() ? _deviceLocale.CountryCode() : located;
}

}  // namespace Velmora
