// Read access to the server's documents. Cheap to include: the parser behind it stays out of sight.
//
// A struct that travels as a list names its members in the order of that list:
//
//     struct Range {
//         int From = 0, To = 0;
//         static constexpr auto Positions = std::tuple{&Range::From, &Range::To};
//     };
#pragma once
#include "framework/core/utils/Converter.h"

#include <span>
#include <tuple>

namespace Tessane {

template <class T>
concept Positional = requires {
    T::Positions;
};

// A value in a Document, which must outlive it. What is missing reads as null.
class JsonView {
public:
    JsonView() = default;

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
    bool IsList() const { return std::holds_alternative<List>(_value); }
    bool IsObject() const { return std::holds_alternative<Object>(_value); }
    std::size_t Size() const;  // the number of elements or members
    JsonView operator[](std::string_view key) const;

    // Calls use(key, value), in the document's order. Only an object has members.
    template <class Use>
    void ForEachMember(Use use) const {
        Walk(&use,
             [](void* use, std::string_view key, const JsonView& value) { (*static_cast<Use*>(use))(key, value); });
    }
    // Calls use(element). Only a list has elements.
    template <class Use>
    void ForEachElement(Use use) const {
        Walk(&use, [](void* use, const JsonView& element) { (*static_cast<Use*>(use))(element); });
    }

    // Converts by the rules of Converter: 7, 7.0 and "7" are the number 7 and the text "7". What makes no sense, or
    // does not fit, gives T's default, and so do the positions that a list leaves out. An enumeration comes by name or
    // by any number, also one that it has no name for.
    template <class T>
    void To(T& target) const;
    template <class T>
    T As() const {
        T value{};
        To(value);
        return value;
    }

private:
    friend struct JsonLibrary;
    struct Place {
        std::uint64_t Bits[2];  // the parser's
    };
    struct List : Place {};
    struct Object : Place {};

    void Walk(void* use, void (*call)(void* use, std::string_view key, const JsonView& value)) const;
    void Walk(void* use, void (*call)(void* use, const JsonView& element)) const;
    std::size_t FirstElements(std::span<JsonView> elements) const;  // how many it has filled
    std::string ToText() const;
    template <class T>
    [[gnu::noinline]] std::optional<T> ToNumber() const;  // the rare cases, so that To is small enough to be inlined

    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string_view, List, Object> _value;
};

template <class T>
inline void JsonView::To(T& target) const {
    if constexpr (Positional<T>) {
        target = {};
        JsonView elements[std::tuple_size_v<decltype(T::Positions)>];
        const std::size_t count = FirstElements(elements);
        std::size_t i = 0;
        std::apply([&](auto... field) { ((i < count ? elements[i++].To(target.*field) : void()), ...); }, T::Positions);
    } else if constexpr (std::same_as<T, std::string>) {
        if (const auto* text = std::get_if<std::string_view>(&_value))
            target = *text;
        else
            target = ToText();
    } else if (const auto* number = std::get_if<std::int64_t>(&_value)) {
        target = Converter::FromNumber<T>(*number).value_or(T{});
    } else {
        target = ToNumber<T>().value_or(T{});
    }
}

template <class T>
std::optional<T> JsonView::ToNumber() const {
    if (const auto* large = std::get_if<std::uint64_t>(&_value)) return Converter::FromNumber<T>(*large);
    if (const auto* fraction = std::get_if<double>(&_value)) return Converter::FromNumber<T>(*fraction);
    if (const auto* flag = std::get_if<bool>(&_value)) return Converter::FromNumber<T>(*flag);
    const auto* text = std::get_if<std::string_view>(&_value);
    const std::optional<T> number = text ? Converter::FromText<T>(*text) : std::nullopt;
    if constexpr (std::floating_point<T>)
        if (number && !std::isfinite(*number)) return std::nullopt;  // "nan" and "inf" are words like any other
    return number;
}

}  // namespace Tessane
