/*
 * Converts a notification between its struct and the JSON map in which it is stored. Reading goes
 * member by member through Read, so one missing member does not spoil the rest.
 */
#include "services/notifications/NotificationData.h"

#include "framework/core/utils/JsonText.h"

#include <algorithm>
#include <fmt/format.h>

namespace Tessane {

namespace {

const Json::Object* Find(const Json::Map& stored, std::string_view key) {
    const auto member = std::ranges::find(stored, key, &Json::Map::value_type::first);
    return member == stored.end() ? nullptr : &member->second;
}

// std::visit needs the lambda to compile for each kind of JSON value. Kinds from which no
// LooseValue can be made, and missing keys, give T{}.
template <class T>
T Read(const Json::Map& stored, std::string_view key) {
    const auto convert = [](const auto& value) {
        if constexpr (std::is_constructible_v<LooseValue, decltype(value)>)
            return Converter::ConvertToObject<T>(value);
        else
            return T{};
    };
    const Json::Object* member = Find(stored, key);
    return member ? std::visit(convert, member->Value) : T{};
}

}  // namespace

// The values are matched to the fields by position, so their order must stay that of the
// declarations in the struct.
NotificationData NotificationData::From(const Json::Map& stored) {
    return {Read<int>(stored, "BadgeNumber"),    Read<DateTime>(stored, "FireDate"),
            Read<bool>(stored, "IncreaseBadge"), Read<std::string>(stored, "Message"),
            Read<std::string>(stored, "Title"),  Read<std::string>(stored, "Type")};
}

bool NotificationData::IsOfType(const Json::Map& stored, std::string_view type) {
    return Read<std::string>(stored, "Type") == type;
}

// The keys must match those that From and IsOfType read, or entries come back with empty fields.
Json::Map NotificationData::ToStored() const {
    return {{"BadgeNumber", {std::int64_t{BadgeNumber}}},
            {"FireDate", {Converter::ConvertToObject<std::string>(FireDate)}},
            {"IncreaseBadge", {IncreaseBadge}},
            {"Message", {Message}},
            {"Title", {Title}},
            {"Type", {Type}}};
}

// Prints the stored form, so a log shows the members just as they are kept.
std::string NotificationData::ToString() const {
    std::string json = "{";
    for (const auto& [key, value] : ToStored()) {
        Json::WriteComma(json);
        json += fmt::format("\n  \"{}\": {}", key, Json::ToText(value));
    }
    return json + "\n}";
}

}  // namespace Tessane
