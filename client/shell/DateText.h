// Every date that a player reads, in their language and the device's time zone. Times are Unix seconds.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>

namespace Velmora {

std::string DayText(std::chrono::local_seconds date);  // "03 May", of a date as TimeUtils::TimestampToDateTime gives it
// "18:00 today", "18:00 tomorrow", "18:00 03 May"
std::string TimeAndDayText(std::int64_t timestamp, std::int64_t now);

}  // namespace Velmora
