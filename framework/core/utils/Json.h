// Reads a document whose shape is not known beforehand into plain maps, lists and values. Any thread may call it.
#pragma once
#include "engine/base/Namespaces.h"

#include <boost/json/fwd.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Tessane::Json {

struct Object;
struct Member;
using List = std::vector<Object>;
using Map = std::vector<Member>;  // in the document's order, each name once

// Null at first. A whole number too large for std::int64_t is a double.
struct Object {
    template <class T>
    const T* As() const {  // null when it is something else
        return std::get_if<T>(&Value);
    }
    const Object* Find(std::string_view name) const;  // null unless this is a map with such a member

    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Map> Value;
};

// Reads like a pair, which itself cannot hold a type that is not complete yet.
struct Member {
    using first_type = std::string;
    using second_type = Object;

    std::string first;
    Object second;
};

Object ToObject(const boost::json::value& token);

// Null when the text does not parse. Nothing is logged.
Object Deserialize(std::string_view json);

// None when the text does not parse or holds something else than a T.
template <class T>
std::optional<T> Deserialize(std::string_view json) {
    Object object = Deserialize(json);
    T* value = std::get_if<T>(&object.Value);
    return value ? std::optional(std::move(*value)) : std::nullopt;
}

}  // namespace Tessane::Json
