/*
 * Checks hours and minutes made from seconds, and local times under a fixed time zone.
 */
#include "framework/core/time/TimeUtils.h"

#include "tests/support/framework/EnvironmentVariable.h"

#include <gmock/gmock.h>

namespace Tessane {

using namespace std::chrono;

TEST(TimeUtils, FormatsHoursAndMinutes) {
    // Spare seconds are cut off and the sign is dropped, so -90 gives 00:01.
    const std::pair<std::int64_t, const char*> cases[] = {{59, "00:00"},    {3661, "01:01"},
                                                          {36000, "10:00"}, {360000, "100:00"},
                                                          {-90, "00:01"},   {INT64_MIN, "2562047788015215:30"}};
    for (const auto& [seconds, expected] : cases) EXPECT_EQ(TimeUtils::FormatHourMinutesFromSeconds(seconds), expected);
}

TEST(TimeUtils, LocalTimeGoesByTheOffsetOfThatDay) {
    // One hour ahead of UTC in winter and two in summer, so January and July need different
    // offsets.
    const EnvironmentVariable zone("TZ", "CET-1CEST,M3.5.0,M10.5.0/3");
    EXPECT_TRUE(TimeUtils::TimestampToDateTime(0) == local_days(1970y / 1 / 1) + 1h);
    EXPECT_TRUE(TimeUtils::TimestampToDateTime(1719792000) == local_days(2024y / 7 / 1) + 2h);
}

}  // namespace Tessane
