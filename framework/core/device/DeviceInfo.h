#pragma once
#include "framework/core/device/Locale.h"
#include "framework/core/log/ILogger.h"

#include <atomic>

namespace Tessane {

enum class Platform { Unknown, IOS, Android };
constexpr std::string_view NamesOf(Platform) { return "Unknown IOS Android"; }

// What the client reports about the device or decides by, gathered at start-up. Any thread may read the constant
// members and PhysicalMemoryMB; the rest is for the main thread.
class DeviceInfo {
public:
    static inline bool IsProdBuild = !DEVELOPER_BUILD;  // only a test sets it, before the start
    static constexpr bool RunsInEditor = false;
    static constexpr Tessane::Platform Platform = Tessane::Platform::Android;  // the server knows no desktop platform
    static constexpr std::string_view FORCED_MEMORY_TAG = "tessane_force_memory";

    DeviceInfo(const ILogger& logger, bool devMode);

    const ILocale& Locale() const { return *_locale; }  // don't keep it: the provider can be replaced
    void SetLocaleProvider(std::shared_ptr<const ILocale> locale);

    int PhysicalMemoryMB() const { return _physicalMemoryMB; }
    void SetPhysicalMemoryMB(int megabytes);  // for this run; at least 1
    int DefaultRamAmount() const;             // in developer mode the forced size, if there is one; else the real one
    void SetDefaultRamAmount(int megabytes);  // forces a size, for later runs too; only in developer mode
    void ResetRam() { SetPhysicalMemoryMB(DefaultRamAmount()); }

    const std::string Name, Model, GraphicsDeviceName, DeviceId, PlatformName, OperatingSystem;

private:
    const ILogger& _logger;
    const bool _devMode;
    std::atomic<int> _physicalMemoryMB = 1;
    std::shared_ptr<const ILocale> _locale = std::make_shared<DeviceLocale>();
};

}  // namespace Tessane
