/*
 * Stores the commands and finds them by the start of a name or alias. The commands are kept by
 * name, and the aliases only refer to those names. A sorted set holds both kinds of key for the
 * search, so whatever adds a name or an alias must also add its key there.
 */
#include "devtools/console/CommandsGatherer.h"

#include <algorithm>

namespace Velmora {

void CommandsGatherer::AddCommand(Command command) {
    // The name is copied first, because the command is moved into the map while its name is still
    // needed for the warning and the key.
    const std::string name = command.Name;
    if (name.empty()) return _logger.Warning("trying to add command without name");
    if (!_commands.emplace(name, std::move(command)).second)
        return _logger.Warning("trying to add command with name that already exists, neglecting", {name});
    _keys.insert(name);
}

void CommandsGatherer::AddCommands(std::vector<Command> commands) {
    for (Command& command : commands) AddCommand(std::move(command));
}

void CommandsGatherer::AddAlias(const std::string& commandName, const std::string& alias) {
    const AdditionalInfo info{"command: " + commandName, "alias: " + alias};
    if (commandName.empty() || alias.empty()) return _logger.Warning("wrong command alias data", info);
    if (NameBehind(alias)) return _logger.Warning("command alias already exists", info);
    // Only a real command name is accepted, not another alias, so one step from an alias leads to
    // its command.
    if (!_commands.contains(commandName)) return _logger.Warning("cannot add alias to not existing command", info);
    _aliases.emplace_back(alias, commandName);
    _keys.insert(alias);
}

CommandList CommandsGatherer::GetCommandStartingWith(const std::string& text) const {
    CommandList found;
    if (text.empty()) return found;
    // Keys with the same start stand together in the sorted set. With "music", "mute" and "play",
    // the text "mu" starts at "music" and stops at "play".
    for (auto key = _keys.lower_bound(text); key != _keys.end() && key->starts_with(text); ++key) {
        const std::string* name = NameBehind(*key);
        const Command* command = &_commands.at(name ? *name : *key);
        // A command whose name and alias both match is listed once, at the place of the first
        // match.
        if (std::ranges::count(found, command) == 0) found.push_back(command);
    }
    return found;
}

// The pointers stay valid when more commands are added, since a map does not move its elements.
CommandList CommandsGatherer::GetAllCommands() const {
    CommandList all;
    for (const auto& [name, command] : _commands) all.push_back(&command);
    return all;
}

bool CommandsGatherer::IsAlias(const std::string& commandName, const std::string& alias) const {
    const std::string* name = NameBehind(alias);
    return name && *name == commandName;
}

// The result points into the alias list, and adding another alias can move that list's elements,
// so it must not be kept.
const std::string* CommandsGatherer::NameBehind(const std::string& alias) const {
    const auto found = std::ranges::find(_aliases, alias, &Aliases::value_type::first);
    return found != _aliases.end() ? &found->second : nullptr;
}

}  // namespace Velmora
