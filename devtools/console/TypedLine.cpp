/*
 * Cuts a typed line into pieces and converts arguments to values by their position. Parse reports
 * a wrong count or a value that can't be converted in Error, and then returns no values.
 */
#include "devtools/console/TypedLine.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

std::vector<std::string> UserInputSplitter::Split(std::string_view line) {
    std::vector<std::string> pieces(1);
    bool isQuoted = false;
    for (const char letter : line) {
        if (letter == '"') isQuoted = !isQuoted;
        if (letter == ' ' && !isQuoted)
            pieces.emplace_back();
        else
            pieces.back() += letter;
    }
    // Repeated spaces leave empty pieces. They go before the quotes are cut, so a typed "" stays
    // as an empty argument.
    std::erase(pieces, "");
    for (std::string& piece : pieces) {
        // For a piece of quotes alone the search gives npos, and adding 1 wraps it to 0, which
        // erases the whole piece.
        piece.erase(piece.find_last_not_of('"') + 1);
        piece.erase(0, piece.find_first_not_of('"'));
    }
    return pieces;
}

ArgumentsParser::Parsed ArgumentsParser::Parse(std::span<const std::string> arguments,
                                               const std::vector<CommandArg>& definitions) {
    // One required and one optional definition accept one or two arguments. Only the count is
    // checked, so optional definitions have to come last.
    if (std::ssize(arguments) < std::ranges::count(definitions, true, &CommandArg::IsRequired) ||
        arguments.size() > definitions.size())
        return {.Error = fmt::format("wrong number of arguments, expected {}, current {}", definitions.size(),
                                     arguments.size())};

    Parsed parsed;
    for (std::size_t index = 0; index < arguments.size(); ++index) {
        const CommandArg& definition = definitions[index];
        std::optional<LooseValue> value = Converter::TryConvert(arguments[index], definition.ValueType);
        if (!value)
            return {.Error = fmt::format("wrong argument {}: {}\n{}", definition.Name, arguments[index],
                                         definition.Description)};
        parsed.Values.push_back(std::move(*value));
    }
    return parsed;
}

}  // namespace Velmora
