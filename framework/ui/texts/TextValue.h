#pragma once
#include "engine/base/Namespaces.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Tessane {

// How what counts as a whole number is written: 12500, 12.5k, +12.5k, or as seconds: "3h 28m", "5m", "10s". With gaps
// it is 12 500, but only what was given as a number: a name may be all digits.
enum class TextFormatting { None, NumberWithSymbols, NumberWithSymbolsSigned, Duration, NumberWithGaps };
constexpr std::string_view NamesOf(TextFormatting) {
    return "None NumberWithSymbols NumberWithSymbolsSigned Duration NumberWithGaps";
}

// A number or a text on its way into a label. A missing one is written as nothing.
class TextValue {
public:
    // For a text that has words of its own: it is called whenever the label is written, also in another language. What
    // it refers to must outlive the label.
    explicit TextValue(std::function<std::string()> makeText) : _makeText(std::move(makeText)) {}
    explicit TextValue(std::nullopt_t) {}
    explicit TextValue(std::string_view text);
    explicit TextValue(const char* text) : TextValue(std::string_view(text ? text : "")) {}
    explicit TextValue(std::integral auto number) : TextValue(std::to_string(number)) { _kind = Kind::WholeNumber; }
    explicit TextValue(float number);
    explicit TextValue(double number);
    template <class T>
    explicit TextValue(const std::optional<T>& value) : TextValue(value ? TextValue(*value) : TextValue("")) {}

    // With symbols a fraction is rounded, and a text of digits counts as a number too.
    std::string Render(TextFormatting formatting) const;

private:
    enum class Kind { Text, WholeNumber, Fraction };

    std::function<std::string()> _makeText;
    std::string _text;
    std::optional<std::int64_t> _number;
    Kind _kind = Kind::Text;
};

}  // namespace Tessane
