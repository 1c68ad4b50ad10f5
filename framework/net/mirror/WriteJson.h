// Writes the values of the mirror as JSON. Each function adds to a text.
#pragma once
#include "framework/net/mirror/JsonView.h"

namespace Tessane {

void WriteJsonText(std::string& text, std::string_view value);
void WriteJsonKey(std::string& text, std::string_view key);
void CloseJson(std::string& text, char bracket);  // in place of the last comma

// A piece of the tree, or whatever a JsonView converts to.
template <class T>
void WriteJson(std::string& text, const T& value) {
    if constexpr (requires { value.Write(text); }) {
        value.Write(text);
    } else if constexpr (Positional<T>) {
        text += '[';
        std::apply([&](auto... field) { ((WriteJson(text, value.*field), text += ','), ...); }, T::Positions);
        CloseJson(text, ']');
    } else if constexpr (std::same_as<T, std::string>) {
        WriteJsonText(text, value);
    } else if constexpr (std::same_as<T, bool>) {
        text += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        WriteJson(text, static_cast<std::int64_t>(value));
    } else {
        char digits[32];
        text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
    }
}

template <class T>
std::string ToJson(const T& value) {
    std::string text;
    WriteJson(text, value);
    return text;
}

}  // namespace Tessane
