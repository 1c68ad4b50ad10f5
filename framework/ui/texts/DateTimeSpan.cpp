#include "framework/ui/texts/DateTimeSpan.h"

namespace Tessane {

using namespace std::chrono;

namespace {

year_month MonthOf(local_seconds time) {
    const year_month_day date(floor<days>(time));
    return date.year() / date.month();
}

local_seconds AddMonths(local_seconds time, int count) {
    const local_days midnight = floor<days>(time);
    year_month_day date = year_month_day(midnight) + months(count);
    if (!date.ok()) date = date.year() / date.month() / last;
    return local_days(date) + (time - midnight);
}

// Moves `current` on by as many steps as fit before `end`, and counts them.
int Advance(local_seconds& current, local_seconds end, int monthsPerStep) {
    int steps = static_cast<int>((MonthOf(end) - MonthOf(current)).count()) / monthsPerStep;
    if (AddMonths(current, steps * monthsPerStep) > end) --steps;
    current = AddMonths(current, steps * monthsPerStep);
    return steps;
}

}  // namespace

DateTimeSpan DateTimeSpan::CompareDates(local_seconds date1, local_seconds date2) {
    local_seconds current = std::min(date1, date2);
    const local_seconds end = std::max(date1, date2);
    DateTimeSpan span;
    span.Years = Advance(current, end, 12);
    span.Months = Advance(current, end, 1);
    const seconds rest = end - current;
    span.Days = static_cast<int>(rest / days(1));
    span.Hours = static_cast<int>(rest % days(1) / 1h);
    span.Minutes = static_cast<int>(rest % 1h / 1min);
    return span;
}

}  // namespace Tessane
