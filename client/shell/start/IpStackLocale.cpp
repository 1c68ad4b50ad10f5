#include "client/shell/start/IpStackLocale.h"

#include "client/shell/start/GeoLocalization.h"
#include "engine/content/Resources.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr const char* SettingsPath = "Tessane/IpStackSettings";
const RegisteredSettings<IpStackSettings> registered{SettingsPath};

}  // namespace

IpStackLocale::IpStackLocale() {
    const auto settings = Resources::Current().LoadSettings<IpStackSettings>(SettingsPath);
    if (!settings) {
        Services::Log().Error(fmt::format("there are no settings {}", SettingsPath));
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
