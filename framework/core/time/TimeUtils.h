#pragma once
#include "engine/base/Namespaces.h"

#include <chrono>
#include <cstdint>
#include <string>

namespace Tessane::TimeUtils {

// What the device's clock shows at these Unix seconds.
std::chrono::local_seconds TimestampToDateTime(std::int64_t timestamp);

std::string TimeOfDay(std::int64_t timestamp);  // "17:05", on that clock

// "01:01" for 3661 and for -3661. Hours don't wrap at 24.
std::string FormatHourMinutesFromSeconds(std::int64_t seconds);

}  // namespace Tessane::TimeUtils
