#pragma once
#include "engine/base/Namespaces.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Tessane::StringExtensions {

// At each "\r\n", "\r" or "\n". Empty pieces are kept; an empty text has none.
std::vector<std::string> SplitByNewLine(std::string_view text);

// "BattleMove" gives "battle_move". For names in code: only A to Z count as capitals.
std::string ToUnderscore(std::string_view camelCase);

// Fills the places "{0}", "{1}" and so on. "{0,5}" and "{0,-5}" pad to five characters on the left and on the right;
// what follows a colon in a place is ignored; "{{" and "}}" are the braces themselves. None for a place without an
// argument and for a stray brace.
std::optional<std::string> TryFormat(std::string_view format, const std::vector<std::string>& args);

// The same, but where the format cannot be filled the answer tells why, with stack, format and arguments.
std::string SafeFormat(std::string_view format, const std::vector<std::string>& args);

}  // namespace Tessane::StringExtensions
