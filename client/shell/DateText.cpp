/*
 * Turns Unix times into translated texts. TimeAndDayText joins the time of day with a word for
 * today or tomorrow, and leaves other days to DayText. Without a localization DayText gives an
 * empty text, while TimeAndDayText still gives the time of day.
 */
#include "client/shell/DateText.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/ui/ILocalization.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using namespace std::chrono;

// A machine need not have the locale of the player's language, so these are texts of our own.
constexpr const char* MonthTags[] = {"T_JANUARY", "T_FEBRUARY", "T_MARCH",     "T_APRIL",   "T_MAY",      "T_JUNE",
                                     "T_JULY",    "T_AUGUST",   "T_SEPTEMBER", "T_OCTOBER", "T_NOVEMBER", "T_DECEMBER"};

}  // namespace

std::string DayText(local_seconds date) {
    const year_month_day day(floor<days>(date));
    const ILocalization* texts = FindLocalization();
    if (!texts) return "";
    // Months count from 1 and the array from 0: May is 5 and takes index 4.
    return texts->Translate("T_DAY_AND_MONTH", fmt::format("{:02}", unsigned{day.day()}),
                            texts->Translate(MonthTags[unsigned{day.month()} - 1]));
}

std::string TimeAndDayText(std::int64_t timestamp, std::int64_t now) {
    const local_seconds time = TimeUtils::TimestampToDateTime(timestamp);
    // Both times are cut to whole days first, so this counts calendar days: 23:00 and the
    // following 01:00 are one day apart. Earlier days are negative and get their date.
    const days daysAhead = floor<days>(time) - floor<days>(TimeUtils::TimestampToDateTime(now));
    const std::string clock = TimeUtils::TimeOfDay(timestamp);
    const ILocalization* texts = FindLocalization();
    if (!texts) return clock;
    return texts->Translate("T_TIME_AND_DAY", clock,
                            daysAhead == days(0)   ? texts->Translate("T_TODAY")
                            : daysAhead == days(1) ? texts->Translate("T_TOMMORROW")
                                                   : DayText(time));
}

}  // namespace Velmora
