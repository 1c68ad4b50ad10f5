#include "client/shell/GameServices.h"
#include "devtools/console/CommandsCreator.h"
#include "devtools/console/Shell.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

// Tells the game of the console, and the game asks for its commands.
class GameConsoleConnector : public Component {
public:
    void OnConsoleCreated(Ref<Shell> shell) {
        const auto game = GameServices::TryGetService<Gameplay>();
        if (!game) return Services::Log().Error("Gameplay is null");
        GameServices::AddService<ICommandsCreator>(&_commandsCreator);
        game->GameActions.SetupCommands(shell.Get());
    }

private:
    CommandsCreator _commandsCreator;
};

const Registered<GameConsoleConnector> registered{{"OnConsoleCreated", &GameConsoleConnector::OnConsoleCreated}};

}  // namespace
}  // namespace Velmora
