#pragma once
#include "localserver/wire/Documents.h"

#include <boost/json.hpp>
#include <map>

namespace Server {

// Documents, lists and numbers by name. One that is missing, or of another kind, begins empty or 0. Unlike the members
// of a document they stay where they are when others are added, so a reference may be kept.
class Shelf {
public:
    Shelf() = default;
    explicit Shelf(const Document& members) { AddMissing(members); }

    Document& operator[](std::string_view name);
    const Document& operator[](std::string_view name) const;
    boost::json::array& List(std::string_view name);
    std::int64_t& Number(std::string_view name);
    std::int64_t Number(std::string_view name) const;

    void AddMissing(const Document& members);
    Document Whole() const;

    boost::json::value UpdateRecord(boost::json::value& record) const;  // see Kept.h

private:
    struct Entry {
        boost::json::value Content;
        mutable bool IsSaved = false;
    };
    boost::json::value& Change(std::string_view name);

    std::map<std::string, Entry, std::less<>> _entries;
};

}  // namespace Server
