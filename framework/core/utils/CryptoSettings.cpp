#include "framework/core/utils/CryptoSettings.h"

#include "engine/content/SettingsFile.h"

namespace Tessane {

namespace {

const SettingsFile<CryptoSettings> file{"Tessane/CryptoSettings"};

}  // namespace

std::shared_ptr<const CryptoSettings> CryptoSettings::Load() { return file.Load(); }

CryptoSettings::CryptoSettings() {
    if (Key == 0) Fault("the key must be a byte other than 0");
}

}  // namespace Tessane
