// Dates in the player's language and the device's time zone. Times are Unix seconds.
#pragma once
#include <cstdint>
#include <string>

namespace Velmora {

std::string TimeAndDayText(std::int64_t timestamp,
                           std::int64_t now);  // "18:00 today", "18:00 tomorrow", "18:00 03 May"

}  // namespace Velmora
