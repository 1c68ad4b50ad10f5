#include "framework/ui/texts/TextValue.h"

#include "framework/core/utils/Converter.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/ui/texts/TimeFormatter.h"

#include <boost/algorithm/string/replace.hpp>
#include <fmt/core.h>

namespace Tessane {

static std::string DurationText(std::int64_t seconds) {
    using namespace TimeFormatter;
    const bool isWholeMinutes = seconds < SECONDS_PER_HOUR && seconds % SECONDS_PER_MINUTE == 0;
    return FormatToHumanReadable(seconds, isWholeMinutes ? 1 : 2, FindLocalization());
}

// No line ends inside a number.
static std::string Unbroken(const std::string& number) { return boost::replace_all_copy(number, " ", "\u00a0"); }

TextValue::TextValue(std::string_view text) : _text(text), _number(Converter::FromText<std::int64_t>(text)) {}

// Not by way of a double, which would write 0.1f with seventeen digits.
TextValue::TextValue(float number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)), _kind(Kind::Fraction) {}

TextValue::TextValue(double number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)), _kind(Kind::Fraction) {}

std::string TextValue::Render(TextFormatting formatting) const {
    if (_makeText) return _makeText();
    const std::string plain = _kind == Kind::Fraction ? WithDecimalPoint(_text) : _text;
    if (!_number || formatting == TextFormatting::None) return plain;
    if (formatting == TextFormatting::Duration) return DurationText(*_number);
    if (formatting == TextFormatting::NumberWithGaps)
        return _kind == Kind::WholeNumber ? Unbroken(StringUtils::FormatLongNumber(*_number)) : plain;
    const bool hasPlus = formatting == TextFormatting::NumberWithSymbolsSigned && *_number > 0;
    return (hasPlus ? "+" : "") + Unbroken(StringUtils::FormatBigNumberWithSymbols(*_number, DecimalPoint()));
}

}  // namespace Tessane
