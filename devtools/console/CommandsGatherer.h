#pragma once
#include "devtools/console/Command.h"
#include "framework/core/log/ILogger.h"

#include <map>
#include <set>

namespace Velmora {

using CommandList = std::vector<const Command*>;                   // a command stays as long as its gatherer
using Aliases = std::vector<std::pair<std::string, std::string>>;  // alias and command name, as they were added

// All commands by name and alias. It logs a Warning for each name or alias that it refuses.
class CommandsGatherer {
public:
    explicit CommandsGatherer(const ILogger& logger) : _logger(logger.GetWrapper("PARSER")) {}

    void AddCommand(Command command);  // if two have the same name, the first one stays
    void AddCommands(std::vector<Command> commands);
    void AddAlias(const std::string& commandName, const std::string& alias);

    CommandList GetCommandStartingWith(const std::string& text) const;  // by name or alias, in the order of those
    CommandList GetAllCommands() const;                                 // by name
    const Aliases& GetAllAliases() const { return _aliases; }
    bool IsAlias(const std::string& commandName, const std::string& alias) const;

private:
    const std::string* NameBehind(const std::string& alias) const;

    const LoggerWrapper _logger;
    std::map<std::string, Command> _commands;
    Aliases _aliases;
    std::set<std::string> _keys;  // names and aliases
};

}  // namespace Velmora
