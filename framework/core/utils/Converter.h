// Turns loosely typed values (a notification's data, a console argument, a stored setting) into the type that is asked
// for. Never throws; any thread may call it.
//
//     to a number       a text counts as a whole, with spaces around it and always with a point; "1.5" is no whole
//                       number, while 1.5 is rounded, ties to even; true is 1; what does not fit gives nothing
//     to bool           "true" or "false" in any case, but not "1"; a number that is not 0
//     to an enumeration its name in any case, or any number that fits
//     to a date-time    "2024-03-09", then perhaps "T14:05", ":30", a fraction, and "Z" or "+02:00"; UTC without those
//     to a text         "7", "1.5", "True", "2024-03-09T14:05:30Z"
//
// Null gives nothing.
#pragma once
#include "engine/base/Names.h"
#include "engine/base/Namespaces.h"

#include <charconv>
#include <chrono>
#include <cmath>
#include <concepts>
#include <limits>
#include <utility>
#include <variant>

namespace Tessane {

using DateTime = std::chrono::sys_seconds;

// Null at first.
using LooseValue = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, DateTime>;

namespace Converter {

std::string_view Trim(std::string_view text);  // of ASCII white space
std::optional<DateTime> ParseDateTime(std::string_view text);
std::optional<std::string> ToText(const LooseValue& data);

// FromNumber and FromText are for those who know what they hold. They allocate nothing.
// T is bool, a number or an enumeration; `number` is a bool or a number.
template <class T, class Number>
std::optional<T> FromNumber(Number number) {
    if constexpr (std::same_as<T, bool>) {
        return number != 0;
    } else if constexpr (std::is_enum_v<T>) {
        const auto value = FromNumber<std::underlying_type_t<T>>(number);
        if (value && !std::same_as<Number, bool> && static_cast<Number>(*value) == number) return T{*value};
    } else if constexpr (std::floating_point<T>) {
        const auto value = static_cast<T>(number);
        if (std::isfinite(value) || !std::isfinite(number)) return value;
    } else if constexpr (std::floating_point<Number>) {
        // Both bounds are powers of two, or 0: unlike the largest T, a double holds them exactly.
        using Limits = std::numeric_limits<T>;
        const double whole = std::nearbyint(number);
        if (whole >= Limits::min() && whole < (Limits::max() / 2 + 1) * 2.0) return static_cast<T>(whole);
    } else {
        if (std::in_range<T>(+number)) return static_cast<T>(number);
    }
    return std::nullopt;
}

// T is bool, a number, an enumeration or DateTime.
template <class T>
std::optional<T> FromText(std::string_view text) {
    text = Trim(text);
    if constexpr (std::same_as<T, bool>) {
        if (EqualsIgnoringCase(text, "true")) return true;
        if (EqualsIgnoringCase(text, "false")) return false;
    } else if constexpr (std::same_as<T, DateTime>) {
        return ParseDateTime(text);
    } else if constexpr (std::is_enum_v<T>) {
        if (const auto number = FromText<std::underlying_type_t<T>>(text)) return T{*number};
        if constexpr (NamedEnum<T>) return ValueNamed<T>(text);
    } else {
        if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
        T number{};
        const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
        if (error == std::errc() && end == text.end()) return number;
    }
    return std::nullopt;
}

template <class T>
std::optional<T> TryConvert(const LooseValue& data) {
    if constexpr (std::same_as<T, std::string>) {
        return ToText(data);
    } else {
        const auto convert = []<class Held>(const Held& held) -> std::optional<T> {
            if constexpr (std::same_as<Held, T>) return held;
            if constexpr (std::same_as<Held, std::string>) return FromText<T>(held);
            if constexpr (std::is_arithmetic_v<Held> && !std::same_as<T, DateTime>) return FromNumber<T>(held);
            return std::nullopt;
        };
        return std::visit(convert, data);
    }
}

// T's default where TryConvert gives nothing.
template <class T>
T ConvertToObject(const LooseValue& data) {
    return TryConvert<T>(data).value_or(T{});
}

// For a type that is known only at run time, such as that of a console command's argument. The result holds the value
// in its widest form: a whole number or an enumeration as std::int64_t (std::uint64_t if unsigned), a float as double.
using Type = std::optional<LooseValue> (*)(const LooseValue& data);

template <class T>
inline constexpr Type TypeOf = [](const LooseValue& data) -> std::optional<LooseValue> {
    const std::optional<T> value = TryConvert<T>(data);
    if (!value) return std::nullopt;
    if constexpr (std::is_enum_v<T>)
        return static_cast<std::int64_t>(*value);
    else if constexpr (std::unsigned_integral<T> && !std::same_as<T, bool>)
        return std::uint64_t{*value};
    else
        return *value;
};

std::optional<LooseValue> TryConvert(const LooseValue& data, Type type);  // nothing without a type
LooseValue ConvertToObject(const LooseValue& data, Type type);            // null in place of nothing

}  // namespace Converter

}  // namespace Tessane
