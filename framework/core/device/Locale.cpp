/*
 * Works out country, language and time zone from the environment and the C library, and formats
 * them for the log.
 */
#include "framework/core/device/Locale.h"

#include "framework/core/time/TimeUtils.h"

#include <cstdlib>
#include <ctime>
#include <fmt/format.h>

namespace Tessane {

namespace {

// "pl_PL" for "pl_PL.UTF-8@euro"; empty when no language is chosen.
std::string_view LocaleName() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        // An empty variable counts as unset, but "C" ends the search: with LC_ALL=C, LANG is not
        // consulted.
        if (!value || !*value) continue;
        const std::string_view whole = value, name = whole.substr(0, whole.find_first_of(".@"));
        return name == "C" || name == "POSIX" ? "" : name;
    }
    return {};
}

}  // namespace

std::string ILocale::ToString() const {
    return fmt::format("country code: {}\nlanguage code: {}\ntime zone name: {}\n", CountryCode().value_or(""),
                       LanguageCode().value_or(""), TimeZoneName().value_or(""));
}

AndroidLocale::AndroidLocale() {
    const std::string_view name = LocaleName();
    const std::size_t separator = name.find('_');
    // Without a separator, as in "pl", substr takes the whole name and Country stays empty.
    Language = name.substr(0, separator);
    if (separator != name.npos) Country = name.substr(separator + 1);

    tzset();
    // Counted westwards, so the sign turns round: -3600 gives '+', 18000 gives '-'.
    const long secondsWest = timezone;
    Zone = fmt::format("(GMT{}{}) Local Time", secondsWest > 0 ? '-' : '+',
                       TimeUtils::FormatHourMinutesFromSeconds(secondsWest));
}

std::optional<std::string> DeviceLocale::TimeZoneName() const {
    // AndroidLocale always has a name; the fallback serves platforms without one, such as
    // IOSLocale.
    if (auto name = _platform->TimeZoneName()) return name;
    tzset();
    return tzname[0];
}

}  // namespace Tessane
