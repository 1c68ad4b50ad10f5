/*
 * Loads the general settings through one SettingsFile constant, which holds their path and the
 * error text.
 */
#include "framework/ui/settings/GeneralSettings.h"

#include "engine/content/SettingsFile.h"

namespace Tessane {

namespace {

const SettingsFile<GeneralSettings> file{"Tessane/GeneralSettings", "cannot get general settings from: "};

}  // namespace

std::shared_ptr<const GeneralSettings> GeneralSettings::Get() { return file.Load(); }

}  // namespace Tessane
