#include "framework/assets/AssetsConfig.h"

#include "engine/content/SettingsFile.h"

namespace Tessane {

namespace {

const SettingsFile<AssetsConfig> file{"Tessane/AssetsConfig", "cannot get assets settings from: "};

}  // namespace

AssetsConfig AssetsConfig::Get() {
    if (const auto settings = file.Load()) return *settings;
    AssetsConfig defaults;
    defaults.NeglectStatusCodes.clear();
    return defaults;
}

}  // namespace Tessane
