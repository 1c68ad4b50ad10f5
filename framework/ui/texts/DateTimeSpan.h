#pragma once
#include "engine/base/Namespaces.h"

#include <chrono>

namespace Tessane {

// How far apart two moments are on the calendar. A month after 31 January is the last of February.
struct DateTimeSpan {
    int Years = 0, Months = 0, Days = 0, Hours = 0, Minutes = 0;

    static DateTimeSpan CompareDates(std::chrono::local_seconds date1, std::chrono::local_seconds date2);  // any order
    bool operator==(const DateTimeSpan&) const = default;
};

}  // namespace Tessane
