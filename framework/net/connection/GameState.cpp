/*
 * Carries a change of game state to the events hub as one event, and describes it by the state's
 * dynamic type.
 */
#include "framework/net/connection/GameState.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

std::string GameStateEventData::ToString() const {
    return "State: " + FullNameOf(typeid(*State)) + (Error.empty() ? "" : " Error: " + Error);
}

void RiseGameState(std::shared_ptr<const GameState> state, std::string error) {
    Services::Core()->EventsHub.Rise(GameStateEventData{std::move(state), std::move(error)});
}

}  // namespace Tessane
