/*
 * Fills the shell with commands and links it to the server. Create adds the client's own commands,
 * and AddServerCommands turns each entry of the server's help text into a command that sends its
 * typed arguments through SendToServer. Such a command prints nothing itself: the answer arrives
 * as a change of the Console data, which the object from ConnectServerResponses listens for and
 * prints.
 */
#include "devtools/console/CommandsCreator.h"

#include "devtools/console/CommandSet.h"
#include "devtools/console/Shell.h"
#include "framework/core/utils/JsonText.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

class SeverCommandResponseConnector final : public Owner {
public:
    explicit SeverCommandResponseConnector(Ref<IShell> shell) {
        // An empty response prints nothing. The shell is tested at each change, since the listener
        // outlives the call that made it.
        Listen<Bridge::Console>([shell](const Bridge::Console& console) {
            if (shell && !console.Response.Value.empty())
                shell->Print(console.Success.Value ? Priority::Info : Priority::Error, console.Response.Value);
        });
    }
};

// A missing or empty value gives an empty text. A string is taken without its JSON quotes, and
// other values as JSON, so the number 5 becomes "5".
std::string TextOf(const Json::Object* value) {
    if (!value || value->As<std::monostate>()) return {};
    return value->As<std::string>() ? *value->As<std::string>() : Json::ToText(*value);
}

// Square brackets around the whole text mark an argument as optional. The list ["name", "[count]"]
// gives a required arg0 and an optional arg1, and the texts become the descriptions, brackets
// included. Without a list the command has no arguments.
std::vector<CommandArg> ArgumentsOf(const Json::Object& entry) {
    std::vector<CommandArg> arguments;
    const Json::Object* list = entry.Find("args");
    if (!list || !list->As<Json::List>()) return arguments;
    for (const Json::Object& element : *list->As<Json::List>()) {
        const std::string text = TextOf(&element);
        arguments.push_back({.Name = fmt::format("arg{}", arguments.size()),
                             .Description = text,
                             .IsRequired = !(text.starts_with('[') && text.ends_with(']'))});
    }
    return arguments;
}

}  // namespace

void CommandsCreator::Create(Game&, IShell& shell) {
    // The cast to a reference throws if the shell is of another type, while AddServerCommands logs
    // a warning and returns.
    CommandsGatherer& gatherer = dynamic_cast<Shell&>(shell).CommandGatherer;
    shell.Print(Priority::Info, "collecting client commands, please wait...");
    gatherer.AddCommands(AllClientCommands());
    shell.Print(Priority::Info, fmt::format("{} client commands added", gatherer.GetAllCommands().size()));
}

void CommandsCreator::AddServerCommands(Game& game, std::string_view help) {
    // The help text is parsed as a whole, so a text that is no valid map adds no commands at all.
    const std::optional<Json::Map> entries = Json::Deserialize<Json::Map>(help);
    if (!entries) return Services::Log().Warning("cannot parse server commands help", {std::string(help)});
    auto* const shell = dynamic_cast<Shell*>(game.CommandShell.Get());
    if (!shell) return Services::Log().Warning("game shell is missing");

    // The key is copied into the callback because the parsed entries end with this method, while
    // the command stays in the shell.
    for (const Json::Member& entry : *entries) {
        const Callback<std::string> send = Late(
            [this, &game, key = entry.first](const std::string& arguments) { SendToServer(game, key, arguments); });
        const auto execute = [send](const Command::Values& values) -> Command::Result {
            std::string arguments;
            // Reading each value as a string relies on ArgumentsOf, which leaves the type of its
            // arguments at the default, a string. Each value gets a leading space: for the key
            // "give", the values "gold" and "5" become " gold 5", and ".give gold 5" is sent.
            for (const LooseValue& value : values) arguments += " " + std::get<std::string>(value);
            send(arguments);
            return std::nullopt;
        };
        shell->CommandGatherer.AddCommand(
            {"." + entry.first, TextOf(entry.second.Find("desc")), ArgumentsOf(entry.second), execute});
    }
    shell->Print(Priority::Info, fmt::format("{} server commands added", entries->size()));
}

void CommandsCreator::SendToServer(Game& game, const std::string& key, const std::string& arguments) {
    game.Gameplay.ServerActions.ExecuteServerCommand(
        "." + key + arguments, Late([&game, key](bool success) {
            const std::string& response = game.DataProvider.Data->Console.Response.Value;
            // The game restarts only if the call succeeded, the command was "login" and the
            // response contains "success". The response is read when the callback runs, not when
            // the command is sent.
            if (success && key == "login" && response.find("success") != response.npos) game.Restart();
        }));
}

std::unique_ptr<Owner> CommandsCreator::ConnectServerResponses(IShell& shell) {
    return std::make_unique<SeverCommandResponseConnector>(&shell);
}

}  // namespace Velmora
