#pragma once
#include "devtools/console/CommandsGatherer.h"
#include "devtools/console/History.h"
#include "game/runtime/DeveloperConsole.h"

#include <span>

namespace Velmora {

// The console without its window: runs and completes typed lines. It knows "help" and "search" from the start. What it
// prints goes to the log as well, except for the answers of private commands. Main thread only.
class Shell final : public IShell {
    const LoggerWrapper _logger;  // first, because the gatherer is made from it

public:
    using Printer = Callback<Priority, std::string_view>;

    // Without a storage the history ends with the run.
    Shell(const ILogger& logger, Printer printer, FileStorage* storage);

    void Execute(std::string_view line) override;  // throws whatever the command throws
    std::string AutoComplete(std::string line);
    void Print(Priority priority, std::string_view text) override;

    Velmora::History History;
    CommandsGatherer CommandGatherer;

private:
    const Command* CommandToRun(const CommandList& matches, const std::vector<std::string>& pieces) const;
    void RunCommand(const Command& command, std::span<const std::string> arguments);
    void PrintNames(const CommandList& commands);

    void AddBuiltInCommands();
    void Help(const std::string& beginning);
    void Search(const std::string& text);
    void PrintHelp(const CommandList& commands, const Aliases& aliases);

    const Printer _printer;
};

}  // namespace Velmora
