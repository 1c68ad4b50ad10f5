// What the game needs of the developer console, which lies above it and may be missing.
#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

#include <memory>
#include <string_view>

namespace Velmora {

class Game;

class IShell : public Owner {
public:
    virtual void Print(Priority priority, std::string_view text) = 0;
    virtual void Execute(std::string_view command) = 0;
};

// A service: the console registers itself under this type.
class ICommandsCreator {
public:
    virtual ~ICommandsCreator() = default;

    virtual void Create(Game& game, IShell& shell) = 0;  // the client's own commands
    // `help`: a JSON object from a command's name to its "desc" and "args". They go to the game's CommandShell.
    virtual void AddServerCommands(Game& game, std::string_view help) = 0;
    // Prints the answers of the server's console in the shell, for as long as the returned object lives.
    virtual std::unique_ptr<Owner> ConnectServerResponses(IShell& shell) = 0;
};

}  // namespace Velmora
