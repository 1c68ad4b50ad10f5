// How a World::State outlives the server. Its struct has a name, and BOOST_DESCRIBE_STRUCT lists what is kept of it:
//
//     struct Kennel {
//         static constexpr std::string_view Name = "kennel";  // its key in the saved game, for good
//         std::map<PlayerId, Pet> Pets;                       // Pet is described too
//         std::int64_t LastId = 0;
//     };
//     BOOST_DESCRIBE_STRUCT(Kennel, (), (Pets, LastId))
//
// A member that an older server has not saved stays as the struct makes it. The entries of a large map have a `mutable
// bool IsSaved = false`, and whoever changes an entry sets that back. Entries without it are compared at each save.
#pragma once
#include "localserver/wire/Documents.h"

#include <boost/describe.hpp>
#include <boost/json.hpp>
#include <boost/mp11.hpp>
#include <map>
#include <utility>

namespace Server {

// All that is kept of the game is one document, the record. This brings a part of it up to date, and gives what has
// changed as a patch: a document of the changed members, in which null takes one away. The result is null if nothing
// has changed.
boost::json::value UpdateRecord(boost::json::value& record, const Document& present);
boost::json::value UpdateRecord(boost::json::value& record, const boost::json::value& present);
void ApplyPatch(boost::json::value& record, const boost::json::value& patch);

// These two are for code that updates the members of its part one by one.
void NoteChange(boost::json::value& changes, std::string_view key, boost::json::value change);
template <class Test>
void DropMembers(Document& record, boost::json::value& changes, Test isGone) {
    for (auto member = record.begin(); member != record.end();) {
        if (!isGone(member->key())) {
            ++member;
            continue;
        }
        DocumentOf(changes)[member->key()] = nullptr;
        member = record.stable_erase(member);
    }
}

template <class Kind>
concept Described = boost::describe::has_describe_members<Kind>::value;
template <class Kind>
concept ById = std::same_as<Kind, std::map<std::int64_t, typename Kind::mapped_type>>;
template <class Kind>
concept ListOfDescribed = Described<typename Kind::value_type> && !ById<Kind>;

template <Described Kind, class Function>
void ForEachMember(Function function) {
    boost::mp11::mp_for_each<boost::describe::describe_members<Kind, boost::describe::mod_public>>(function);
}

template <class Kind>
boost::json::value Written(const Kind& kept) {
    if constexpr (Described<Kind>) {
        Document members;
        ForEachMember<Kind>([&](auto member) { members[member.name] = Written(kept.*member.pointer); });
        return members;
    } else if constexpr (ListOfDescribed<Kind>) {
        boost::json::array elements;
        for (const auto& element : kept) elements.push_back(Written(element));
        return elements;
    } else {
        return boost::json::value_from(kept);
    }
}

template <class Kind>
void Read(const boost::json::value& saved, Kind& kept) {
    if constexpr (Described<Kind>) {
        ForEachMember<Kind>([&](auto member) {
            if (const auto* value = saved.as_object().if_contains(member.name)) Read(*value, kept.*member.pointer);
        });
    } else if constexpr (ById<Kind>) {
        for (const auto& [id, value] : saved.as_object()) Read(value, kept[IdOf(id)]);
    } else if constexpr (ListOfDescribed<Kind>) {
        for (const auto& value : saved.as_array()) Read(value, kept.emplace_back());
    } else {
        kept = boost::json::value_to<Kind>(saved);
    }
}

// Does the same as UpdateRecord above, for a value of any kind.
template <class Kind>
boost::json::value UpdateRecordOf(boost::json::value& record, const Kind& kept) {
    if constexpr (requires { kept.UpdateRecord(record); }) {
        return kept.UpdateRecord(record);
    } else if constexpr (std::same_as<Kind, Document>) {
        return UpdateRecord(record, kept);
    } else if constexpr (Described<Kind>) {
        boost::json::value changes;
        ForEachMember<Kind>([&, &members = DocumentOf(record)](auto member) {
            NoteChange(changes, member.name, UpdateRecordOf(members[member.name], kept.*member.pointer));
        });
        return changes;
    } else if constexpr (ById<Kind>) {
        boost::json::value changes;
        Document& members = DocumentOf(record);
        for (const auto& [id, entry] : kept) {
            if constexpr (requires { entry.IsSaved; })
                if (std::exchange(entry.IsSaved, true)) continue;
            NoteChange(changes, Key(id), UpdateRecordOf(members[Key(id)], entry));
        }
        if (members.size() != kept.size())
            DropMembers(members, changes, [&](std::string_view key) { return !kept.contains(IdOf(key)); });
        return changes;
    } else {
        return UpdateRecord(record, Written(kept));
    }
}

}  // namespace Server
