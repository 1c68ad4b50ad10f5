/*
 * Splits a typed line, looks up commands by the first piece, picks the one to run, converts the
 * remaining pieces to its argument types and prints its answer. AutoComplete uses the same lookup
 * but only edits the line. "help" and "search" are ordinary commands whose functions hold a
 * pointer to this shell, so it must stay at its address for as long as they can be called.
 */
#include "devtools/console/Shell.h"

#include "devtools/console/HelpGenerator.h"
#include "devtools/console/TypedLine.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>

namespace Velmora {

namespace {

std::string LowerCase(std::string text) {
    // The letter is taken as an unsigned char because std::tolower is undefined for negative
    // values other than EOF, which bytes beyond ASCII can be.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

// The caller must have lowered the text already. An empty text is found in every command.
bool Mentions(const Command& command, const std::string& lowerCaseText) {
    const auto isIn = [&](const std::string& text) { return text.find(lowerCaseText) != text.npos; };
    return isIn(LowerCase(command.Name)) || isIn(LowerCase(command.Description)) ||
           std::ranges::any_of(command.Arguments, [&](const CommandArg& argument) {
               return isIn(argument.Name) || isIn(argument.Description);
           });
}

// The list must not be empty. Each name cuts the common part at the first difference:
// "assets.get-by-id" and "assets.get-by-name" leave "assets.get-by-".
std::string CommonBeginning(const CommandList& commands) {
    std::string common = commands.front()->Name;
    for (const Command* command : commands)
        common.erase(std::ranges::mismatch(common, command->Name).in1, common.end());
    return common;
}

}  // namespace

Shell::Shell(const ILogger& logger, Printer printer, FileStorage* storage)
    : _logger(logger.GetWrapper("CONSOLE")), History(storage), CommandGatherer(_logger), _printer(std::move(printer)) {
    AddBuiltInCommands();
}

void Shell::Print(Priority priority, std::string_view text) {
    // The log receives every text as info; the priority reaches only the printer.
    _logger.Info(text);
    _printer(priority, text);
}

void Shell::Execute(std::string_view line) {
    const std::vector<std::string> pieces = UserInputSplitter::Split(line);
    // Without pieces there is no lookup, and the empty matches keep the code below from reading
    // pieces[0].
    const CommandList matches = pieces.empty() ? CommandList() : CommandGatherer.GetCommandStartingWith(pieces[0]);
    const Command* const command = CommandToRun(matches, pieces);
    // The line may also hold a secret if its command's name is unfinished, but begins like that of a private command.
    const bool hasSecret = command ? command->IsPrivate : std::ranges::any_of(matches, &Command::IsPrivate);
    // The line is recorded before the command runs, since that may throw. For "token abc", the
    // file gets just "token".
    History.Add(std::string(line), hasSecret ? pieces[0] : std::string(line));

    // An empty line ends here quietly, while one of spaces alone has no pieces and gets the
    // warning.
    if (line.empty()) return;
    if (pieces.empty()) return _logger.GetWrapper("SHELL").Warning("cannot split command string");
    if (command) return RunCommand(*command, std::span(pieces).subspan(1));
    if (matches.size() > 1) return PrintNames(matches);
    if (matches.empty()) Print(Priority::Error, fmt::format("command not found: {}", line));
}

// An unfinished name never runs a command. If other names begin with the typed one, it runs only with arguments.
const Command* Shell::CommandToRun(const CommandList& matches, const std::vector<std::string>& pieces) const {
    // With commands "map" and "map.load", a bare "map" lists both, and "map 3" runs "map".
    if (matches.size() > 1 && pieces.size() == 1) return nullptr;
    const auto named = std::ranges::find_if(matches, [&](const Command* command) {
        return command->Name == pieces[0] || CommandGatherer.IsAlias(command->Name, pieces[0]);
    });
    return named != matches.end() ? *named : nullptr;
}

void Shell::RunCommand(const Command& command, std::span<const std::string> arguments) {
    // A parse error can quote the typed argument, so it takes the same way as the answer and
    // bypasses _logger for a private command.
    const auto print = [&](Priority priority, const std::string& text) {
        command.IsPrivate ? _printer(priority, text) : Print(priority, text);
    };
    const auto parsed = ArgumentsParser::Parse(arguments, command.Arguments);
    if (!parsed.Error.empty()) return print(Priority::Error, parsed.Error);
    // A command without a result prints nothing here; it may have printed by itself, as "help"
    // does.
    if (const Command::Result result = command.Execute(parsed.Values)) print(Priority::Info, *result + "\n");
}

std::string Shell::AutoComplete(std::string line) {
    const std::vector<std::string> pieces = UserInputSplitter::Split(line);
    if (pieces.empty()) return line;
    const CommandList matches = CommandGatherer.GetCommandStartingWith(pieces[0]);
    if (matches.empty()) return line;
    if (matches.size() > 1) {
        PrintNames(matches);
        return CommonBeginning(matches);
    }
    // A piece lacks only its outer quotes, so it is still found in the line as one run. If "help"
    // is the sole match, "hel" becomes "help " with a space ready for arguments, and "hel x"
    // becomes "help x".
    line.replace(line.find(pieces[0]), pieces[0].size(), matches[0]->Name);
    return pieces.size() == 1 ? line + " " : line;
}

void Shell::PrintNames(const CommandList& commands) {
    std::string names;
    for (const Command* command : commands) names += (names.empty() ? "" : "\n") + command->Name;
    Print(Priority::Info, names);
}

// ---- The built-in commands

void Shell::AddBuiltInCommands() {
    // Wraps a method of the shell as a command's function. An omitted optional argument arrives as
    // an empty text, and std::get requires a given one to have been converted to a string.
    const auto calling = [this](void (Shell::*method)(const std::string&)) {
        return [this, method](const Command::Values& values) -> Command::Result {
            (this->*method)(values.empty() ? "" : std::get<std::string>(values[0]));
            return std::nullopt;
        };
    };
    CommandGatherer.AddCommand({"help",
                                "print info about all available commands",
                                {{.Name = "command", .Description = "help for specific command", .IsRequired = false}},
                                calling(&Shell::Help)});
    CommandGatherer.AddAlias("help", "h");
    CommandGatherer.AddAlias("help", "?");
    CommandGatherer.AddCommand({"search",
                                "searches for text in command name or description",
                                {{.Name = "text", .Description = "text to look for"}},
                                calling(&Shell::Search)});
    CommandGatherer.AddAlias("search", "s");
    CommandGatherer.AddAlias("search", "!");
}

void Shell::Help(const std::string& beginning) {
    // The beginning may match several commands; PrintHelp gives the detailed form only if exactly
    // one is left.
    PrintHelp(beginning.empty() ? CommandGatherer.GetAllCommands() : CommandGatherer.GetCommandStartingWith(beginning),
              CommandGatherer.GetAllAliases());
}

void Shell::Search(const std::string& text) {
    CommandList found = CommandGatherer.GetAllCommands();
    // The list holds pointers, so erasing from it leaves the registered commands alone.
    std::erase_if(found, [wanted = LowerCase(text)](const Command* command) { return !Mentions(*command, wanted); });
    PrintHelp(found, {});
}

void Shell::PrintHelp(const CommandList& commands, const Aliases& aliases) {
    if (commands.empty()) return;
    Print(Priority::Info, commands.size() == 1 ? HelpGenerator::Generate(*commands[0], aliases)
                                               : HelpGenerator::Generate(commands, aliases));
}

}  // namespace Velmora
