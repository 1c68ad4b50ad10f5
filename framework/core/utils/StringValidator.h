#pragma once
#include "engine/base/Namespaces.h"

#include <string>
#include <string_view>

namespace Tessane::StringValidator {

// The text with one replacement for each sequence that is no UTF-8: a stray byte, a character cut short, a lone
// surrogate.
std::string GetUTF8OnlyString(std::string_view text, std::string_view replacement = "|");

}  // namespace Tessane::StringValidator
