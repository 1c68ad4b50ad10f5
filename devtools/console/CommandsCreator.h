#pragma once
#include "framework/core/Services.h"
#include "game/runtime/DeveloperConsole.h"

namespace Velmora {

// Fills the console with the client's sets of commands and, after the first login, with those that the server offers.
class CommandsCreator final : public Owner, public ICommandsCreator {
public:
    void Create(Game& game, IShell& shell) override;
    void AddServerCommands(Game& game, std::string_view help) override;
    std::unique_ptr<Owner> ConnectServerResponses(IShell& shell) override;

private:
    void SendToServer(Game& game, const std::string& key, const std::string& arguments);
};

}  // namespace Velmora
