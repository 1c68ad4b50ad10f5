// Durations and past moments in the player's language. Without a localisation the words are empty.
#pragma once
#include "framework/ui/ILocalization.h"

#include <chrono>
#include <cstdint>
#include <functional>

namespace Tessane::TimeFormatter {

inline constexpr int SECONDS_PER_MINUTE = 60, SECONDS_PER_HOUR = 3600, SECONDS_PER_DAY = 86400;

// The largest units, at least one and at most `amountOfElements`: "1d 0h 5m", "5m 0s", "-1m 30s". Zero hours or
// minutes in the last place are left out: "1d".
std::string FormatToHumanReadable(std::int64_t seconds, int amountOfElements, const ILocalization* localization);

std::string StopWatch(std::int64_t seconds);                                             // "01:05", "25:02:05"
std::string StopWatchWithDays(std::int64_t seconds, const ILocalization* localization);  // "1d 1:02:05"

// The largest unit of the calendar: "3 months ago", "an hour ago", "now". A moment to come reads like a past one.
// Timestamps are Unix seconds. Without `currentTimestamp` the device's clock counts.
std::string TimeTillNow(std::int64_t timestamp, const ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});
std::string TimeTillNow(std::chrono::local_seconds time, const ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});

// In the device's time zone. Outside the years 1 to 9999 it is the beginning of 1970.
std::chrono::local_seconds DateFromTimestamp(double timestamp);

std::string GetFormattedTimeSpan(std::string_view tag, std::int64_t timeValue, const ILocalization* localization);

// "vor 5 Minuten": the word's text may hold a place for the time; otherwise it follows.
std::string FormatTimeAgo(std::string_view time, const ILocalization* localization);

}  // namespace Tessane::TimeFormatter
