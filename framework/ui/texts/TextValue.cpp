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

// The language of the text around the number decides, not that of the device.
static char DecimalPoint() {
    const ILocalization* texts = FindLocalization();
    const std::string point = texts ? texts->TryTranslate("GENERIC_DECIMAL_POINT").value_or("") : "";
    return point.empty() ? StringUtils::LocalDecimalPoint() : point.front();
}

// No line ends inside a number.
static std::string Unbroken(const std::string& number) { return boost::replace_all_copy(number, " ", "\u00a0"); }

TextValue::TextValue(std::string_view text) : _text(text), _number(Converter::FromText<std::int64_t>(text)) {}

// Not by way of a double, which would write 0.1f with seventeen digits.
TextValue::TextValue(float number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)) {}

TextValue::TextValue(double number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)) {}

std::string TextValue::Render(TextFormatting formatting) const {
    if (_makeText) return _makeText();
    if (!_number || formatting == TextFormatting::None) return _text;
    if (formatting == TextFormatting::Duration) return DurationText(*_number);
    if (formatting == TextFormatting::NumberWithGaps)
        return _isWholeNumber ? Unbroken(StringUtils::FormatLongNumber(*_number)) : _text;
    const bool hasPlus = formatting == TextFormatting::NumberWithSymbolsSigned && *_number > 0;
    return (hasPlus ? "+" : "") + Unbroken(StringUtils::FormatBigNumberWithSymbols(*_number, DecimalPoint()));
}

}  // namespace Tessane
