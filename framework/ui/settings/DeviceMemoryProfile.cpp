#include "framework/ui/settings/DeviceMemoryProfile.h"

#include "framework/core/ServiceLocator.h"

namespace Tessane {

DeviceGraphicsQuality DeviceMemoryProfile::DeviceMemoryQuality() {
    using enum DeviceGraphicsQuality;
    // A begun gigabyte counts: devices report somewhat less than is built in.
    const int megabytes = Services::Core()->DeviceInfo.PhysicalMemoryMB();
    return megabytes > 2048 ? Quality100 : megabytes > 1024 ? Quality75 : Quality50;
}

}  // namespace Tessane
