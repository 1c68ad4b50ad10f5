#include "framework/core/utils/CryptoSettings.h"

#include "engine/base/Console.h"
#include "engine/content/Resources.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr const char* Path = "Tessane/CryptoSettings";
const RegisteredSettings<CryptoSettings> registered{Path};

}  // namespace

std::shared_ptr<const CryptoSettings> CryptoSettings::Load() {
    auto settings = Resources::Current().LoadSettings<CryptoSettings>(Path);
    if (!settings) Console::Error(fmt::format("there are no settings {}", Path));
    return settings;
}

CryptoSettings::CryptoSettings() {
    if (Key == 0) Fault("the key must be a byte other than 0");
}

}  // namespace Tessane
