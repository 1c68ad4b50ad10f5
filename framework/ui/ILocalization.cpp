/*
 * Turns tags into finished texts and writes numbers with the decimal point of the player's
 * language. The TryTranslate templates convert their arguments to strings and end in the overload
 * here, which fills what FindText returns. The free functions look the service up anew on each
 * call.
 */
#include "framework/ui/ILocalization.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/utils/StringExtensions.h"
#include "framework/core/utils/StringUtils.h"

#include <algorithm>

namespace Tessane {

std::optional<std::string> ILocalization::TryTranslate(std::string_view tag,
                                                       const std::vector<std::string>& args) const {
    const std::optional<std::string> text = FindText(tag);
    if (!text) {
        ReportMissing(tag);
        return std::nullopt;
    }
    return StringExtensions::TryFormat(*text, args).value_or(*text);
}

const ILocalization* FindLocalization() {
    return Services::Initialized() ? Services::Core()->TryGetService<ILocalization>().Get() : nullptr;
}

char DecimalPoint() {
    const ILocalization* texts = FindLocalization();
    // Only the first character counts: with "," as the text, "3.5" becomes "3,5". A missing or
    // empty text leads to LocalDecimalPoint().
    const std::string point = texts ? texts->TryTranslate("GENERIC_DECIMAL_POINT").value_or("") : "";
    return point.empty() ? StringUtils::LocalDecimalPoint() : point.front();
}

std::string WithDecimalPoint(std::string number) {
    std::ranges::replace(number, '.', DecimalPoint());
    return number;
}

}  // namespace Tessane
