/*
 * Walks two JSON trees side by side and gives the path of the first place where they differ, or
 * nothing if they agree.
 */
#include "bench/Difference.h"

#include <boost/json.hpp>

namespace Tessane {

namespace {

namespace json = boost::json;

// When a list is compared with an object, its entries carry their keys themselves.
json::object Members(const json::value& value, const json::value& counterpart) {
    // An entry {"id": 7} of a list gets the key "7" if the other side is an object. Between two
    // lists the position is the key.
    if (value.is_object()) return value.get_object();
    json::object members;
    for (const json::value& item : value.get_array())
        members[counterpart.is_object() ? json::serialize(item.at("id")) : std::to_string(members.size())] = item;
    return members;
}

std::optional<std::string> Compare(const json::value& one, const json::value& other, const std::string& path) {
    if (one == other) return std::nullopt;
    if (one.is_primitive() || other.is_primitive()) return path;
    json::object ones = Members(one, other), others = Members(other, one);
    // Adds the keys that only the other side has, as null; emplace leaves those already there
    // alone.
    for (const auto& member : others) ones.emplace(member.key(), nullptr);
    // A member missing on one side counts as null, so [1] against [1, 2] gives "/1".
    for (const auto& [key, value] : ones)
        if (auto place = Compare(value, others[key], path + "/" + std::string(key))) return place;
    return std::nullopt;
}

}  // namespace

std::optional<std::string> FirstDifference(const std::string& one, const std::string& other) {
    return Compare(json::parse(one), json::parse(other), "");
}

}  // namespace Tessane
