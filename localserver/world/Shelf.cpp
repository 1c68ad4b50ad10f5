#include "localserver/world/Shelf.h"

namespace Server {

Document& Shelf::operator[](std::string_view name) {
    auto& value = _values[std::string(name)];
    return value.is_object() ? value.get_object() : value.emplace_object();
}

const Document& Shelf::operator[](std::string_view name) const {
    static const Document none;
    const auto found = _values.find(name);
    return found != _values.end() && found->second.is_object() ? found->second.get_object() : none;
}

boost::json::array& Shelf::List(std::string_view name) {
    auto& value = _values[std::string(name)];
    return value.is_array() ? value.get_array() : value.emplace_array();
}

std::int64_t& Shelf::Number(std::string_view name) {
    auto& value = _values[std::string(name)];
    return value.is_int64() ? value.get_int64() : value.emplace_int64();
}

std::int64_t Shelf::Number(std::string_view name) const {
    const auto found = _values.find(name);
    return found != _values.end() && found->second.is_int64() ? found->second.get_int64() : 0;
}

void Shelf::AddMissing(const Document& members) {
    for (const auto& member : members) _values.try_emplace(std::string(member.key()), member.value());
}

Document Shelf::Whole() const {
    Document whole;
    for (const auto& [name, value] : _values) whole[name] = value;
    return whole;
}

}  // namespace Server
