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

std::string DayText(local_days day, local_days today, const ILocalization& texts) {
    if (day == today) return texts.Translate("T_TODAY");
    if (day == today + days(1)) return texts.Translate("T_TOMMORROW");
    const year_month_day date(day);
    return texts.Translate("T_DAY_AND_MONTH", fmt::format("{:02}", unsigned{date.day()}),
                           texts.Translate(MonthTags[unsigned{date.month()} - 1]));
}

}  // namespace

std::string TimeAndDayText(std::int64_t timestamp, std::int64_t now) {
    const local_seconds time = TimeUtils::TimestampToDateTime(timestamp);
    const local_days day = floor<days>(time), today = floor<days>(TimeUtils::TimestampToDateTime(now));
    const std::string clock = TimeUtils::FormatHourMinutesFromSeconds((time - day).count());
    const ILocalization* texts = FindLocalization();
    return texts ? texts->Translate("T_TIME_AND_DAY", clock, DayText(day, today, *texts)) : clock;
}

std::string ShortDayText(local_seconds date) {
    const year_month_day day(floor<days>(date));
    const ILocalization* texts = FindLocalization();
    if (!texts) return "";
    return texts->Translate("T_DAY_AND_MONTH", fmt::format("{:02}", unsigned{day.day()}),
                            texts->Translate(fmt::format("{}_SHORT", MonthTags[unsigned{day.month()} - 1])));
}

std::string ShortDateText(local_seconds date) {
    const year_month_day day(floor<days>(date));
    const ILocalization* texts = FindLocalization();
    if (!texts) return "";
    return texts->Translate("T_SHORT_DATE", fmt::format("{:02}", unsigned{day.day()}),
                            fmt::format("{:02}", unsigned{day.month()}), std::to_string(int{day.year()}));
}

}  // namespace Velmora
