#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>

namespace Tessane::StringUtils {

// A text as UTF-8, without its byte-order mark. When that announces UTF-16 or UTF-32, `replacement` stands for what is
// no character there. Without one it throws std::system_error.
std::string DecodeByMark(std::string bytes, std::string_view replacement = {});

// The rest of the stream, decoded by its mark. What is no character becomes U+FFFD.
std::string StreamToString(std::istream& stream);

// "1 234 567". With `forceSign`, 0 and above get a "+".
std::string FormatLongNumber(std::int64_t number, bool forceSign = false);

char LocalDecimalPoint();  // of the device; "." when the locale it names is not installed

// "9 999", "12.34k", "1.5M", "-2.5G". Further decimals are cut off, so a player never sees more than there is.
std::string FormatBigNumberWithSymbols(std::int64_t value, char decimalPoint = LocalDecimalPoint());

// "1023", "1.5kB", "5 MB", and so on up to " TB".
std::string BytesToHumanReadable(std::int64_t value, int roundDigits);

}  // namespace Tessane::StringUtils
