#include "framework/core/utils/Json.h"

#include <boost/json/parse.hpp>

namespace Tessane::Json {

const Object* Object::Find(std::string_view name) const {
    if (const Map* map = As<Map>())
        for (const auto& [key, member] : *map)
            if (key == name) return &member;
    return nullptr;
}

Object ToObject(const boost::json::value& token) {
    if (const auto* members = token.if_object()) {
        Map map;
        for (const auto& member : *members) map.emplace_back(member.key(), ToObject(member.value()));
        return {std::move(map)};
    }
    if (const auto* elements = token.if_array()) {
        List list;
        for (const auto& element : *elements) list.push_back(ToObject(element));
        return {std::move(list)};
    }
    if (token.is_string()) return {std::string(token.get_string())};
    if (token.is_int64()) return {token.get_int64()};
    if (token.is_number()) return {token.to_number<double>()};
    if (token.is_bool()) return {token.get_bool()};
    return {};
}

Object Deserialize(std::string_view json) {
    boost::json::error_code error;
    const boost::json::value document = boost::json::parse(json, error);
    return error ? Object() : ToObject(document);
}

}  // namespace Tessane::Json
