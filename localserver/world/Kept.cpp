#include "localserver/world/Kept.h"

namespace Server {

using boost::json::value;

namespace {

// Stands before the index of an element in the patch of a list whose length has not changed.
constexpr char ElementMark = '#';

}  // namespace

void NoteChange(value& changes, std::string_view key, value change) {
    if (!change.is_null()) DocumentOf(changes)[key] = std::move(change);
}

value UpdateRecord(value& record, const Document& present) {
    if (!record.is_object()) return record = present;
    value changes;
    Document& members = record.get_object();
    for (const auto& [key, member] : present) NoteChange(changes, key, UpdateRecord(members[key], member));
    if (members.size() != present.size())
        DropMembers(members, changes, [&](std::string_view key) { return !present.contains(key); });
    return changes;
}

value UpdateRecord(value& record, const value& present) {
    if (const Document* members = present.if_object()) return UpdateRecord(record, *members);
    const auto* elements = present.if_array();
    if (!elements || !record.is_array() || record.get_array().size() != elements->size())
        return record == present ? value() : record = present;
    value changes;
    for (std::size_t index = 0; index < elements->size(); ++index)
        NoteChange(changes, ElementMark + std::to_string(index),
                   UpdateRecord(record.get_array()[index], (*elements)[index]));
    return changes;
}

void ApplyPatch(value& record, const value& patch) {
    const Document* changes = patch.if_object();
    if (!changes) {
        record = patch;
        return;
    }
    if (record.is_array() && !changes->empty() && changes->begin()->key().starts_with(ElementMark)) {
        for (const auto& [key, change] : *changes) ApplyPatch(record.get_array().at(IdOf(key.substr(1))), change);
        return;
    }
    Document& members = DocumentOf(record);
    for (const auto& [key, change] : *changes)
        if (change.is_null())
            members.stable_erase(key);
        else
            ApplyPatch(members[key], change);
}

}  // namespace Server
