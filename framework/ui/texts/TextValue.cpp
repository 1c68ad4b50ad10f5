#include "framework/ui/texts/TextValue.h"

#include "framework/core/utils/Converter.h"
#include "framework/core/utils/StringUtils.h"

#include <fmt/core.h>

namespace Tessane {

TextValue::TextValue(std::string_view text) : _text(text), _number(Converter::FromText<std::int64_t>(text)) {}

// Not by way of a double, which would write 0.1f with seventeen digits.
TextValue::TextValue(float number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)) {}

TextValue::TextValue(double number)
    : _text(fmt::format("{}", number)), _number(Converter::FromNumber<std::int64_t>(number)) {}

std::string TextValue::Render(TextFormatting formatting) const {
    if (!_number || formatting == TextFormatting::None) return _text;
    const bool hasPlus = formatting == TextFormatting::NumberWithSymbolsSigned && *_number > 0;
    return (hasPlus ? "+" : "") + StringUtils::FormatBigNumberWithSymbols(*_number);
}

}  // namespace Tessane
