// Dates in the player's language and the device's time zone. Times are Unix seconds.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>

namespace Velmora {

std::string TimeAndDayText(std::int64_t timestamp,
                           std::int64_t now);  // "18:00 today", "18:00 tomorrow", "18:00 03 May"

// Of a date as TimeUtils::TimestampToDateTime gives it.
std::string ShortDayText(std::chrono::local_seconds date);   // "03 Jan"
std::string ShortDateText(std::chrono::local_seconds date);  // "01/03/2027", "03.01.2027"

}  // namespace Velmora
