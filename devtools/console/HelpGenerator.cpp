/*
 * Builds the help text, either for one command in detail or for a list with its count on top. Both
 * forms take a command's first line from LineOf.
 */
#include "devtools/console/HelpGenerator.h"

#include <fmt/format.h>

namespace Velmora::HelpGenerator {

namespace {

// The pairs lead from alias to name, so the whole collection is searched. With the alias "s",
// "search" begins its line as "search, s - ".
std::string LineOf(const Command& command, const Aliases& aliases) {
    std::string names = command.Name;
    for (const auto& [alias, name] : aliases)
        if (name == command.Name) names += ", " + alias;
    return fmt::format("{} - {}\n", names, command.Description);
}

}  // namespace

std::string Generate(const Command& command, const Aliases& aliases) {
    std::string usage = "usage: " + command.Name, details;
    for (const CommandArg& argument : command.Arguments) {
        // An optional argument stands in brackets, as in "usage: help [command]".
        usage += argument.IsRequired ? " " + argument.Name : " [" + argument.Name + "]";
        details +=
            fmt::format("  {} - {} {}\n", argument.Name, argument.IsRequired ? "" : "(optional)", argument.Description);
    }
    return LineOf(command, aliases) + usage + "\n" + details;
}

std::string Generate(const CommandList& commands, const Aliases& aliases) {
    std::string text = fmt::format("number of commands: {}\n\n", commands.size());
    for (const Command* command : commands) text += LineOf(*command, aliases);
    return text;
}

}  // namespace Velmora::HelpGenerator
