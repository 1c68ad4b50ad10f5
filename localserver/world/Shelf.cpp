#include "localserver/world/Shelf.h"

#include "localserver/world/Kept.h"

namespace Server {

boost::json::value& Shelf::Change(std::string_view name) {
    auto found = _entries.find(name);
    if (found == _entries.end()) found = _entries.emplace(name, Entry()).first;
    found->second.IsSaved = false;
    return found->second.Content;
}

Document& Shelf::operator[](std::string_view name) { return DocumentOf(Change(name)); }

const Document& Shelf::operator[](std::string_view name) const {
    static const Document none;
    const auto found = _entries.find(name);
    return found != _entries.end() && found->second.Content.is_object() ? found->second.Content.get_object() : none;
}

boost::json::array& Shelf::List(std::string_view name) {
    auto& value = Change(name);
    return value.is_array() ? value.get_array() : value.emplace_array();
}

std::int64_t& Shelf::Number(std::string_view name) {
    auto& value = Change(name);
    return value.is_int64() ? value.get_int64() : value.emplace_int64();
}

std::int64_t Shelf::Number(std::string_view name) const {
    const auto found = _entries.find(name);
    return found != _entries.end() && found->second.Content.is_int64() ? found->second.Content.get_int64() : 0;
}

void Shelf::AddMissing(const Document& members) {
    for (const auto& member : members) _entries.try_emplace(std::string(member.key()), Entry{member.value()});
}

Document Shelf::Whole() const {
    Document whole;
    for (const auto& [name, entry] : _entries) whole[name] = entry.Content;
    return whole;
}

boost::json::value Shelf::UpdateRecord(boost::json::value& record) const {
    boost::json::value changes;
    Document& members = DocumentOf(record);
    for (const auto& [name, entry] : _entries)
        if (!std::exchange(entry.IsSaved, true))
            NoteChange(changes, name, Server::UpdateRecord(members[name], entry.Content));
    return changes;
}

}  // namespace Server
