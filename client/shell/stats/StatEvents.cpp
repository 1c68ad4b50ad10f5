#include "client/shell/stats/StatEvents.h"

#include <fmt/format.h>

namespace Velmora {

std::string DataUpdateDelayEventData::ToString() const {
    return fmt::format("{} UpdateNumber: {}", IEventData::ToString(), UpdateNumber);
}

}  // namespace Velmora
