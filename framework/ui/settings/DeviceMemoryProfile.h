// How much the device can hold: decides which pictures are downloaded, and what stays in memory.
#pragma once
#include <array>
#include <cstdint>

namespace Tessane {

enum class DeviceGraphicsQuality : std::int32_t { Quality100 = 100, Quality75 = 75, Quality50 = 50 };

namespace DeviceMemoryProfile {

inline constexpr std::array PossibleQualities{DeviceGraphicsQuality::Quality100, DeviceGraphicsQuality::Quality75,
                                              DeviceGraphicsQuality::Quality50};

DeviceGraphicsQuality DeviceMemoryQuality();  // by DeviceInfo::PhysicalMemoryMB; any thread may ask

}  // namespace DeviceMemoryProfile
}  // namespace Tessane
