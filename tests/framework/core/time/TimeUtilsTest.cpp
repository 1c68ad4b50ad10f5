#include "framework/core/time/TimeUtils.h"

#include <cstdlib>
#include <ctime>
#include <gmock/gmock.h>

namespace Tessane {

using namespace std::chrono;

TEST(TimeUtils, FormatsHoursAndMinutes) {
    const std::pair<std::int64_t, const char*> cases[] = {{59, "00:00"},    {3661, "01:01"},
                                                          {36000, "10:00"}, {360000, "100:00"},
                                                          {-90, "00:01"},   {INT64_MIN, "2562047788015215:30"}};
    for (const auto& [seconds, expected] : cases) EXPECT_EQ(TimeUtils::FormatHourMinutesFromSeconds(seconds), expected);
}

TEST(TimeUtils, LocalTimeGoesByTheOffsetOfThatDay) {
    const char* zone = std::getenv("TZ");
    const auto zoneBefore = zone ? std::optional<std::string>(zone) : std::nullopt;
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();

    EXPECT_TRUE(TimeUtils::TimestampToDateTime(0) == local_days(1970y / 1 / 1) + 1h);
    EXPECT_TRUE(TimeUtils::TimestampToDateTime(1719792000) == local_days(2024y / 7 / 1) + 2h);

    zoneBefore ? setenv("TZ", zoneBefore->c_str(), 1) : unsetenv("TZ");
    tzset();
}

}  // namespace Tessane
