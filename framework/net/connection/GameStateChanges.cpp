/*
 * Turns two kinds of announcement into game states, through listeners registered on construction.
 */
#include "framework/net/connection/GameStateChanges.h"

#include "framework/net/connection/GameState.h"
#include "framework/net/connection/Root.h"

namespace Tessane {

GameStateChanges::GameStateChanges(Callback<> onUpdateRequired) {
    Listen<Model::VersionRequired>([onUpdateRequired](const Model::VersionRequired& required) {
        if (required.Value.empty()) return;
        onUpdateRequired();
        RiseGameState<GameStateUpdateRequired>(required.Value);
    });
    // 0 is how the server says that a maintenance is over.
    Listen<Model::MaintenanceOn>([](const Model::MaintenanceOn& maintenance) {
        // A negative value is skipped like 0, while a repeated positive announcement raises the
        // state again.
        if (maintenance.Value > 0) RiseGameState<GameStateMaintenance>();
    });
}

}  // namespace Tessane
