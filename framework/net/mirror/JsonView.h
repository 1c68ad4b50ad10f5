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

#include <bit>
#include <cstring>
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

    bool IsNull() const { return Kind() == Tag::Null; }
    bool IsList() const { return Kind() == Tag::List; }
    bool IsObject() const { return Kind() == Tag::Object; }
    // The number of elements or members, up to 16 million.
    std::size_t Size() const { return IsList() || IsObject() ? *_word >> 32 & 0xFF'FFFF : 0; }
    JsonView operator[](std::string_view key) const;

    // Calls use(key, value), in the document's order. Only an object has members.
    template <class Use>
    void ForEachMember(Use use) const {
        if (!IsObject()) return;
        for (JsonView key = Ahead(1); key.Kind() != Tag::ObjectEnd; key = key.Ahead(1).Next())
            use(key.Text(), key.Ahead(1));
    }
    // Calls use(element). Only a list has elements.
    template <class Use>
    void ForEachElement(Use use) const {
        if (!IsList()) return;
        for (JsonView element = Ahead(1); element.Kind() != Tag::ListEnd; element = element.Next())
            use(JsonView(element));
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
    friend class Document;

    // What simdjson leaves behind, as its doc/tape.md describes it: the document as a row of words, each with a tag in
    // its highest byte. A number has its bits in the next word. A list or an object holds its size and the place behind
    // its end; a text holds its place in Texts, where its length stands before it. Read through the library's own
    // accessors, a member takes about 1.6 times the instructions.
    struct Tape {
        const std::uint64_t* Words = nullptr;
        const char* Texts = nullptr;
    };
    enum class Tag : char {
        Null = 'n',
        True = 't',
        False = 'f',
        Whole = 'l',
        LargeWhole = 'u',
        Fraction = 'd',
        Text = '"',
        List = '[',
        ListEnd = ']',
        Object = '{',
        ObjectEnd = '}'
    };
    static constexpr int TagShift = 56;
    static constexpr std::uint64_t Missing = std::uint64_t(Tag::Null) << TagShift;

    JsonView(const Tape* tape, const std::uint64_t* word) : _tape(tape), _word(word) {}

    Tag Kind() const { return static_cast<Tag>(*_word >> TagShift); }
    JsonView Ahead(int words) const { return {_tape, _word + words}; }
    JsonView Next() const {  // what follows this value
        if (Kind() == Tag::Whole) [[likely]]
            return Ahead(2);
        if (IsList() || IsObject()) return {_tape, _tape->Words + static_cast<std::uint32_t>(*_word)};
        return Ahead(Kind() == Tag::LargeWhole || Kind() == Tag::Fraction ? 2 : 1);
    }
    template <class T>
    T Number() const {
        return std::bit_cast<T>(_word[1]);
    }
    std::string_view Text() const {
        const char* place = _tape->Texts + (*_word & ((std::uint64_t{1} << TagShift) - 1));
        std::uint32_t length;
        std::memcpy(&length, place, sizeof length);
        return {place + sizeof length, length};
    }
    // The rare cases, so that To is small enough to be inlined.
    LooseValue Loose() const;
    template <class T>
    [[gnu::noinline]] T Converted() const;

    const Tape* _tape = nullptr;
    const std::uint64_t* _word = &Missing;
};

template <class T>
inline void JsonView::To(T& target) const {
    if constexpr (Positional<T>) {
        target = {};
        if (!IsList()) return;
        JsonView element = Ahead(1);
        const auto take = [&](auto field) {
            if (element.Kind() == Tag::ListEnd) return;
            std::exchange(element, element.Next()).To(target.*field);
        };
        std::apply([&](auto... fields) { (take(fields), ...); }, T::Positions);
    } else if constexpr (std::same_as<T, std::string>) {
        if (Kind() == Tag::Text)
            target = Text();
        else
            target = Converted<T>();
    } else {
        target = Kind() == Tag::Whole ? Converter::FromNumber<T>(Number<std::int64_t>()).value_or(T{}) : Converted<T>();
    }
}

template <class T>
T JsonView::Converted() const {
    T value = Converter::ConvertToObject<T>(Loose());
    if constexpr (std::floating_point<T>)
        if (!std::isfinite(value)) return 0;  // "nan" and "inf" are words like any other
    return value;
}

}  // namespace Tessane
