// Where the game as a whole stands. A state is an empty class; the game adds its own.
//
//     RiseGameState<GameStateMaintenance>();
//     Listen<GameStateEventData>([](const GameStateEventData& event) { if (event.Is<GameStateMaintenance>()) ... });
#pragma once
#include "engine/base/Namespaces.h"

#include <memory>
#include <string>
#include <typeinfo>

namespace Tessane {

class GameState {
public:
    virtual ~GameState() = default;
};

class GameStateCritical final : public GameState {};        // with the server's error text
class GameStateUpdateRequired final : public GameState {};  // with the required version in place of an error text
class GameStateMaintenance final : public GameState {};

struct GameStateEventData {
    template <class T>  // exactly that class
    bool Is() const {
        return typeid(*State) == typeid(T);
    }
    std::string ToString() const;

    std::shared_ptr<const GameState> State;  // never null
    std::string Error;
};

// On the events hub.
void RiseGameState(std::shared_ptr<const GameState> state, std::string error);
template <class T>
void RiseGameState(std::string error = {}) {
    RiseGameState(std::make_shared<const T>(), std::move(error));
}

}  // namespace Tessane
