// From a typed line to the values that a command takes.
#pragma once
#include "devtools/console/Command.h"

#include <span>

namespace Velmora {

namespace UserInputSplitter {

// Splits at the spaces outside double quotes. A piece loses the quotes at its ends. A quote that is never closed
// reaches to the line's end.
std::vector<std::string> Split(std::string_view line);

}  // namespace UserInputSplitter

namespace ArgumentsParser {

struct Parsed {
    Command::Values Values{};
    std::string Error{};  // for whoever typed; empty when all is well
};
Parsed Parse(std::span<const std::string> arguments, const std::vector<CommandArg>& definitions);

}  // namespace ArgumentsParser
}  // namespace Velmora
