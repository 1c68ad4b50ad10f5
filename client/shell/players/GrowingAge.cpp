/*
 * Repeats a callback whenever the text of an age falls due, until the age reaches a day.
 */
#include "client/shell/players/GrowingAge.h"

#include "client/shell/GameServices.h"
#include "framework/ui/texts/TimeFormatter.h"

namespace Velmora {

std::optional<std::int64_t> NextAgeRefresh(std::int64_t timestamp, std::int64_t now) {
    constexpr int Minute = TimeFormatter::SECONDS_PER_MINUTE;
    const std::int64_t age = now - timestamp;
    if (age >= TimeFormatter::SECONDS_PER_DAY) return std::nullopt;
    // The first minute lasts through second 60, so ages up to 60 give 61. After that comes the
    // next whole minute: an age of 61 gives 120, and 150 gives 180.
    return timestamp + (age <= Minute ? Minute + 1 : Minute * (age / Minute + 1));
}

Routine ShowGrowingAge(std::int64_t timestamp, std::function<void()> show) {
    for (;;) {
        show();
        const auto next = NextAgeRefresh(timestamp, GameServices::GetCurrentTimestamp());
        if (!next) co_return;
        co_await Until([&next] { return GameServices::GetCurrentTimestamp() >= *next; });
    }
}

}  // namespace Velmora
