// The client's commands come in sets, each in a file of devtools/console/commands. One line adds a set to the console:
//
//     CommandSet AudioCommands() {
//         return {"audio.", {{"info", &DescribeSwitches},
//                            {"music", &SetMusic, {"enabled"}}}};  // bool SetMusic(bool enabled)
//     }
//     const RegisteredCommands registered{&AudioCommands};
#pragma once
#include "devtools/console/Command.h"

namespace Velmora {

struct CommandSet {
    std::string Prefix;  // of each name
    std::vector<Command> Commands;
};

struct RegisteredCommands {
    explicit RegisteredCommands(CommandSet (*makeSet)());
};

std::vector<Command> AllClientCommands();  // with their full names

inline const char* TrueOrFalse(bool flag) { return flag ? "True" : "False"; }  // as the console prints it

}  // namespace Velmora
