/*
 * Collects the functions that make command sets, and calls them only when the full list of
 * commands is wanted.
 */
#include "devtools/console/CommandSet.h"

namespace Velmora {

namespace {

// The list is created on first use, so sets can register during static initialization in whatever
// order their files come.
std::vector<CommandSet (*)()>& Sets() {
    static std::vector<CommandSet (*)()> sets;
    return sets;
}

}  // namespace

RegisteredCommands::RegisteredCommands(CommandSet (*makeSet)()) { Sets().push_back(makeSet); }

std::vector<Command> AllClientCommands() {
    std::vector<Command> all;
    for (const auto makeSet : Sets()) {
        CommandSet set = makeSet();
        for (Command& command : set.Commands) all.emplace_back(std::move(command)).Name.insert(0, set.Prefix);
    }
    return all;
}

}  // namespace Velmora
