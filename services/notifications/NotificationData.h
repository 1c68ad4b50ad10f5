#pragma once
#include "framework/core/utils/Converter.h"
#include "framework/core/utils/Json.h"

#include <string>

namespace Tessane {

// One notification of the schedule.
struct NotificationData {
    static NotificationData From(const Json::Map& stored);  // what is missing or of no use becomes 0 or empty
    static bool IsOfType(const Json::Map& stored, std::string_view type);
    Json::Map ToStored() const;
    std::string ToString() const;  // indented JSON

    int BadgeNumber = 0;  // what the application's icon shows from then on
    DateTime FireDate{};
    bool IncreaseBadge = false;
    std::string Message{}, Title{};  // translated
    std::string Type{};              // that of its definition
};

}  // namespace Tessane
