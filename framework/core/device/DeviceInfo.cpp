/*
 * Copies the device's names once, at construction, and manages the memory size that the game
 * reckons with. SetPhysicalMemoryMB() changes that size for the current run, and ResetRam()
 * returns to the default, which developer mode can take from the preferences.
 */
#include "framework/core/device/DeviceInfo.h"

#include "engine/base/Names.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"

#include <algorithm>
#include <cctype>

namespace Tessane {

namespace {

const std::string ForcedMemoryKey(DeviceInfo::FORCED_MEMORY_TAG);

std::string LowerCaseName(Platform platform) {
    std::string name = NameOf(platform);
    // The parameter is unsigned because tolower is undefined for negative characters.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

}  // namespace

DeviceInfo::DeviceInfo(const ILogger& logger, bool devMode)
    : Name(Device::Current().Name),
      Model(Device::Current().Model),
      GraphicsDeviceName(Device::Current().GraphicsDeviceName),
      DeviceId(Device::Current().Id),
      PlatformName(LowerCaseName(Platform)),
      OperatingSystem(Device::Current().OperatingSystem),
      _logger(logger),
      _devMode(devMode) {
    ResetRam();
}

void DeviceInfo::SetLocaleProvider(std::shared_ptr<const ILocale> locale) {
    // A null is refused and the former provider stays, as Locale() dereferences the pointer
    // without a test.
    if (!locale) return _logger.Warning("cannot set null locale");
    _locale = std::move(locale);
}

void DeviceInfo::SetPhysicalMemoryMB(int megabytes) { _physicalMemoryMB = std::max(1, megabytes); }

int DeviceInfo::DefaultRamAmount() const {
    const int real = Device::Current().MemoryMB;
    return _devMode ? static_cast<int>(Preferences::Current().GetInt(ForcedMemoryKey, real)) : real;
}

void DeviceInfo::SetDefaultRamAmount(int megabytes) {
    if (!_devMode) return;
    SetPhysicalMemoryMB(megabytes);
    // Saves the size after the clamp: a request for 0 is stored as 1, just as this run uses it.
    Preferences::Current().SetInt(ForcedMemoryKey, PhysicalMemoryMB());
    Preferences::Current().Save();
}

}  // namespace Tessane
