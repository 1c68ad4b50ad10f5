#include "engine/base/Names.h"

#include <algorithm>
#include <boost/core/demangle.hpp>
#include <charconv>

namespace Engine {

namespace {

struct Entry {
    std::string_view Name;
    std::int64_t Value = -1;
};

template <class Fits>
std::optional<Entry> FindEntry(std::string_view names, Fits fits) {
    for (Entry entry; !names.empty();) {
        const std::string_view word = names.substr(0, names.find(' '));
        names.remove_prefix(std::min(word.size() + 1, names.size()));
        entry = {word.substr(0, word.find('=')), entry.Value + 1};
        if (entry.Name != word)
            std::from_chars(word.data() + entry.Name.size() + 1, word.data() + word.size(), entry.Value);
        if (fits(entry)) return entry;
    }
    return std::nullopt;
}

}  // namespace

std::string NameInList(std::string_view names, std::int64_t value) {
    const auto found = FindEntry(names, [&](const Entry& entry) { return entry.Value == value; });
    return found ? std::string(found->Name) : std::to_string(value);
}

std::optional<std::int64_t> ValueInList(std::string_view names, std::string_view name) {
    const auto found = FindEntry(names, [&](const Entry& entry) { return EqualsIgnoringCase(entry.Name, name); });
    return found ? std::optional(found->Value) : std::nullopt;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

std::string FullNameOf(std::type_index type) { return boost::core::demangle(type.name()); }

std::string ShortNameOf(std::type_index type) {
    const std::string name = FullNameOf(type);
    return name.substr(name.rfind(':', name.find('<')) + 1);
}

}  // namespace Engine
