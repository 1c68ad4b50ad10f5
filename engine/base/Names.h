// Names of enumerations and types.
//
// An enumeration has one list of names, beside its declaration. It serves templates, conversions, log texts and the
// server's data. Values count up from 0, or from where "=" puts them:
//
//     enum class FileMode { CreateNew = 1, Create, Open };
//     constexpr std::string_view NamesOf(FileMode) { return "CreateNew=1 Create Open"; }
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>

namespace Engine {

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
    NamesOf(value);
};

std::string NameInList(std::string_view names, std::int64_t value);
std::optional<std::int64_t> ValueInList(std::string_view names, std::string_view name);

// The number itself for a value without a name.
template <NamedEnum E>
std::string NameOf(E value) {
    return NameInList(NamesOf(value), static_cast<std::int64_t>(value));
}

// In any letter case.
template <NamedEnum E>
std::optional<E> ValueNamed(std::string_view name) {
    const auto value = ValueInList(NamesOf(E{}), name);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // of the letters A to Z

std::string FullNameOf(std::type_index type);   // "Velmora::GiftsPanel"
std::string ShortNameOf(std::type_index type);  // "GiftsPanel"

}  // namespace Engine
