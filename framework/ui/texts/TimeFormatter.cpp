#include "framework/ui/texts/TimeFormatter.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Magnitude.h"
#include "framework/ui/texts/DateTimeSpan.h"

#include <cmath>
#include <ctime>
#include <fmt/format.h>

namespace Tessane::TimeFormatter {

namespace {

constexpr std::string_view DaysTag = "GENERIC_DAYS_FORMAT";
constexpr double StartOfYear1 = -62'135'596'800, StartOfYear10000 = 253'402'300'800;

struct Duration {
    explicit Duration(std::int64_t total)
        : Sign(total < 0 ? "-" : ""),
          Days(static_cast<std::int64_t>(Magnitude(total) / SECONDS_PER_DAY)),
          Hours(std::abs(total % SECONDS_PER_DAY) / SECONDS_PER_HOUR),
          Minutes(std::abs(total % SECONDS_PER_HOUR) / SECONDS_PER_MINUTE),
          Seconds(std::abs(total % SECONDS_PER_MINUTE)) {}

    std::string Sign;
    std::int64_t Days, Hours, Minutes, Seconds;
};

std::string Digits(std::int64_t hours, std::int64_t minutes, std::int64_t seconds) {
    return hours > 0 ? fmt::format("{}:{:02}:{:02}", hours, minutes, seconds)
                     : fmt::format("{:02}:{:02}", minutes, seconds);
}

std::string Word(std::string_view tag, const ILocalization* localization) {
    return localization ? localization->Translate(tag) : "";
}

}  // namespace

std::string FormatToHumanReadable(std::int64_t seconds, int amountOfElements, const ILocalization* localization) {
    const Duration duration(seconds);
    const std::pair<std::string_view, std::int64_t> largeUnits[] = {{DaysTag, duration.Days},
                                                                    {"GENERIC_HOURS_FORMAT", duration.Hours},
                                                                    {"GENERIC_MINUTES_FORMAT", duration.Minutes}};
    std::vector<std::string> words;
    int placesLeft = amountOfElements;
    for (const auto& [tag, value] : largeUnits) {
        if (placesLeft <= 0 || (value == 0 && words.empty())) continue;
        --placesLeft;
        if (value > 0 || placesLeft > 0) words.push_back(GetFormattedTimeSpan(tag, value, localization));
    }
    if (placesLeft > 0 || words.empty())
        words.push_back(GetFormattedTimeSpan("GENERIC_SECONDS_FORMAT", duration.Seconds, localization));
    return duration.Sign + fmt::to_string(fmt::join(words, " "));
}

std::string StopWatch(std::int64_t seconds) {
    const Duration duration(seconds);
    return duration.Sign + Digits(duration.Days * 24 + duration.Hours, duration.Minutes, duration.Seconds);
}

std::string StopWatchWithDays(std::int64_t seconds, const ILocalization* localization) {
    const Duration duration(seconds);
    const std::string days = duration.Days > 0 ? GetFormattedTimeSpan(DaysTag, duration.Days, localization) + " " : "";
    return duration.Sign + days + Digits(duration.Hours, duration.Minutes, duration.Seconds);
}

std::string TimeTillNow(std::int64_t timestamp, const ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp) {
    return TimeTillNow(DateFromTimestamp(static_cast<double>(timestamp)), localization, currentTimestamp);
}

std::string TimeTillNow(std::chrono::local_seconds time, const ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp) {
    const std::int64_t now = currentTimestamp ? currentTimestamp() : std::time(nullptr);
    const DateTimeSpan span = DateTimeSpan::CompareDates(time, DateFromTimestamp(static_cast<double>(now)));
    const struct {
        int Count;
        std::string_view One, Several;
    } units[] = {{span.Years, "T_YEAR", "T_YEARS"},
                 {span.Months, "T_MONTH", "T_MONTHS"},
                 {span.Days, "T_DAY", "T_DAYS"},
                 {span.Hours, "T_HOUR", "T_HOURS"},
                 {span.Minutes, "T_MINUTE", "T_MINUTES"}};
    for (const auto& [count, one, several] : units) {
        if (count > 1) return FormatTimeAgo(GetFormattedTimeSpan(several, count, localization), localization);
        if (count == 1) return FormatTimeAgo(Word(one, localization), localization);
    }
    return Word("T_NOW", localization);
}

std::chrono::local_seconds DateFromTimestamp(double timestamp) {
    const bool isOnTheCalendar = timestamp >= StartOfYear1 && timestamp < StartOfYear10000;
    return isOnTheCalendar ? TimeUtils::TimestampToDateTime(std::llround(std::floor(timestamp)))
                           : std::chrono::local_seconds();
}

std::string GetFormattedTimeSpan(std::string_view tag, std::int64_t timeValue, const ILocalization* localization) {
    return localization ? localization->Translate(tag, timeValue) : "";
}

std::string FormatTimeAgo(std::string_view time, const ILocalization* localization) {
    const std::string word = Word("T_AGO", localization);
    const std::string filled = localization ? localization->Translate("T_AGO", time) : word;
    return filled == word ? fmt::format("{} {}", time, word) : filled;
}

}  // namespace Tessane::TimeFormatter
