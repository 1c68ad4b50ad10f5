#pragma once
#include "client/shell/GameServices.h"
#include "devtools/console/Command.h"
#include "framework/core/utils/StringExtensions.h"
#include "game/runtime/Game.h"

namespace Velmora {

// Offers a message to the server as a command, in a set without a prefix. The types are those of a constructor:
//
//     MessageCommand<Messages::PlayerConsoleMessage, std::string>({"commandLine"})   // "m.player_console"
//
// If a class has several constructors, each gets a number from 1, and its command's name ends in "_v1", "_v2" etc.
template <class Message, class... Parameters>
Command MessageCommand(std::vector<std::string> argumentNames = {}, int constructorNumber = 0) {
    constexpr std::string_view ending = "_message";
    std::string name = StringExtensions::ToUnderscore(ShortNameOf(typeid(Message)));
    for (std::size_t at; (at = name.find(ending)) != name.npos;) name.erase(at, ending.size());
    if (constructorNumber > 0) name += "_v" + std::to_string(constructorNumber);

    bool (*send)(Parameters...) = [](Parameters... values) {
        const auto game = GameServices::TryGetService<Game>();
        if (game) game->NetworkClient.SendMessage(Message(values...));
        return static_cast<bool>(game);
    };
    Command command("m." + name, send, std::move(argumentNames));
    command.Description = "(auto generated) " + name + " network message";
    return command;
}

}  // namespace Velmora
