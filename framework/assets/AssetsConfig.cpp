#include "framework/assets/AssetsConfig.h"

#include "engine/content/Resources.h"
#include "framework/core/Services.h"

namespace Tessane {

namespace {

constexpr const char* Path = "Tessane/AssetsConfig";
const RegisteredSettings<AssetsConfig> registered{Path};

}  // namespace

AssetsConfig AssetsConfig::Get() {
    if (const auto settings = Resources::Current().LoadSettings<AssetsConfig>(Path)) return *settings;
    Services::Log().Error(std::string("cannot get assets settings from: ") + Path);
    AssetsConfig defaults;
    defaults.NeglectStatusCodes.clear();
    return defaults;
}

}  // namespace Tessane
