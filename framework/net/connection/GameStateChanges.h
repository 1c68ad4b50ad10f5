#pragma once
#include "engine/scene/Owner.h"

namespace Tessane {

// Turns a maintenance and a required version, as the events hub announces them, into game states.
class GameStateChanges final : public Owner {
public:
    explicit GameStateChanges(Callback<> onUpdateRequired);  // runs before that state is raised
};

}  // namespace Tessane
