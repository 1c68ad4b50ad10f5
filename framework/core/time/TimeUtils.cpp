/*
 * Turns Unix seconds into the device's local time, and seconds into hours and minutes as text.
 */
#include "framework/core/time/TimeUtils.h"

#include "framework/core/utils/Magnitude.h"

#include <ctime>
#include <fmt/format.h>

namespace Tessane::TimeUtils {

std::chrono::local_seconds TimestampToDateTime(std::int64_t timestamp) {
    const std::time_t time = timestamp;
    std::tm local{};
    // The offset in force at that moment, summer time included; 0, and so UTC, when the conversion
    // fails.
    const long offset = localtime_r(&time, &local) ? local.tm_gmtoff : 0;
    return std::chrono::local_seconds(std::chrono::seconds(timestamp + offset));
}

std::string TimeOfDay(std::int64_t timestamp) {
    const auto time = TimestampToDateTime(timestamp);
    // floor goes down before 1970 too: a local time of -3600 is 82800 seconds into its day,
    // "23:00".
    return FormatHourMinutesFromSeconds((time - std::chrono::floor<std::chrono::days>(time)).count());
}

std::string FormatHourMinutesFromSeconds(std::int64_t seconds) {
    const std::uint64_t minutes = Magnitude(seconds) / 60;
    return fmt::format("{:02}:{:02}", minutes / 60, minutes % 60);
}

}  // namespace Tessane::TimeUtils
