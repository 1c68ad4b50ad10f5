/*
 * Writes parameters that need a check or a calculation first.
 */
#include "game/runtime/messages/Parameters.h"

#include "framework/core/time/TimeUtils.h"

namespace Velmora::Messages {

void AddUnlessEmpty(NetworkMessage& message, std::string_view name, std::string_view text) {
    if (!text.empty()) message.Add(name, text);
}

void AddUtcOffset(NetworkMessage& message) {
    const std::time_t now = std::time(nullptr);
    // Two hours ahead of UTC, the difference is 7200 seconds, sent as 120.
    message.Add("utc_offset", (TimeUtils::TimestampToDateTime(now).time_since_epoch().count() - now) / 60);
}

}  // namespace Velmora::Messages
