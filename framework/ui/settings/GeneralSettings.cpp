#include "framework/ui/settings/GeneralSettings.h"

#include "engine/base/Console.h"
#include "engine/content/Resources.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr const char* Path = "Tessane/GeneralSettings";
const RegisteredSettings<GeneralSettings> registered{Path};

}  // namespace

std::shared_ptr<const GeneralSettings> GeneralSettings::Get() {
    auto settings = Resources::Current().LoadSettings<GeneralSettings>(Path);
    if (!settings) Console::Error(fmt::format("cannot get general settings from: {}", Path));
    return settings;
}

}  // namespace Tessane
