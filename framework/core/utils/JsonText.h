// Typed values as compact JSON text, and back. Any thread may call it.
//
//     bool, numbers, texts, Json::Object
//     std::optional     null when it holds nothing
//     lists             std::vector, std::array of just that length; for writing any range
//     maps              an object, with texts or decimal numbers as names; std::map, std::unordered_map, Json::Map
//     records           an object, from a struct that lists its members:
//
//         static void List(auto member) {
//             member("SkinId", &EmojiSlotData::SkinId);
//             member("Index", &EmojiSlotData::Index);
//         }
#pragma once
#include "framework/core/utils/Converter.h"
#include "framework/core/utils/Json.h"

#include <functional>
#include <stdexcept>

namespace Tessane::Json {

template <class T>
concept Text = std::convertible_to<const T&, std::string_view>;
template <class T>
concept Nullable = std::same_as<T, std::optional<typename T::value_type>>;
template <class T>
concept Dictionary = requires(T map) {
    map.begin()->second;
};

// ---- Writing: each appends to `json`.

void WriteText(std::string& json, std::string_view text);  // "|" for what is no UTF-8: no reader would take it
void WriteReal(std::string& json, double number);          // null for one that is not finite
void WriteObject(std::string& json, const Object& object);
void WriteComma(std::string& json);                        // unless a list or an object has just begun
void WriteName(std::string& json, std::string_view name);  // of a member: comma, name and colon

template <class T>
void Write(std::string& json, const T& value) {
    if constexpr (std::same_as<T, bool>) {
        json += value ? "true" : "false";
    } else if constexpr (std::integral<T>) {
        json += std::to_string(value);
    } else if constexpr (std::floating_point<T>) {
        WriteReal(json, value);
    } else if constexpr (Text<T>) {
        WriteText(json, value);
    } else if constexpr (std::same_as<T, Object>) {
        WriteObject(json, value);
    } else if constexpr (Nullable<T>) {
        if (value) return Write(json, *value);
        json += "null";
    } else if constexpr (Dictionary<T>) {
        json += '{';
        for (const auto& [key, item] : value) {
            if constexpr (Text<decltype(key)>)
                WriteName(json, key);
            else
                WriteName(json, std::to_string(key));
            Write(json, item);
        }
        json += '}';
    } else if constexpr (requires { value.begin(); }) {
        json += '[';
        for (const auto& item : value) {
            WriteComma(json);
            Write(json, item);
        }
        json += ']';
    } else {
        json += '{';
        T::List([&](std::string_view name, auto member) {
            WriteName(json, name);
            Write(json, value.*member);
        });
        json += '}';
    }
}

template <class T>
std::string ToText(const T& value) {
    std::string json;
    Write(json, value);
    return json;
}

// ---- Reading: each throws when it meets another kind of value than it is asked for.

using Token = boost::json::value;

void Parse(std::string_view json, const std::function<void(const Token&)>& use);
bool IsNull(const Token& token);
LooseValue ReadLeaf(const Token& token);
void ReadItems(const Token& list, const std::function<void(const Token&)>& use);
void ReadMembers(const Token& object, const std::function<void(std::string_view name, const Token&)>& use);

template <class T>
T ConvertLeaf(const LooseValue& leaf) {
    if (auto value = Converter::TryConvert<T>(leaf)) return std::move(*value);
    throw std::invalid_argument("a value does not fit its type");
}

// Numbers, flags and texts convert as Converter says. A record keeps the defaults of the members that are left out.
template <class T>
T Read(const Token& token) {
    T value{};
    if constexpr (std::is_arithmetic_v<T> || Text<T>) {
        value = ConvertLeaf<T>(ReadLeaf(token));
    } else if constexpr (std::same_as<T, Object>) {
        value = ToObject(token);
    } else if constexpr (Nullable<T>) {
        if (!IsNull(token)) value = Read<typename T::value_type>(token);
    } else if constexpr (Dictionary<T>) {
        using Key = std::remove_const_t<typename T::value_type::first_type>;
        ReadMembers(token, [&](std::string_view name, const Token& item) {
            value.insert(value.end(),
                         {ConvertLeaf<Key>(std::string(name)), Read<typename T::value_type::second_type>(item)});
        });
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        auto items = Read<std::vector<typename T::value_type>>(token);
        if (items.size() != value.size()) throw std::invalid_argument("a list has another length than its type");
        std::move(items.begin(), items.end(), value.begin());
    } else if constexpr (requires { value.begin(); }) {
        ReadItems(token, [&](const Token& item) { value.push_back(Read<typename T::value_type>(item)); });
    } else {
        ReadMembers(token, [&](std::string_view found, const Token& item) {
            T::List([&]<class Member>(std::string_view name, Member T::*member) {
                if (name == found) value.*member = Read<Member>(item);
            });
        });
    }
    return value;
}

template <class T>
T FromText(std::string_view json) {
    T value{};
    Parse(json, [&](const Token& token) { value = Read<T>(token); });
    return value;
}

}  // namespace Tessane::Json
