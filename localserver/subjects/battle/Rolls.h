// A player's roll of the dice.
#pragma once
#include "localserver/world/Tasks.h"

namespace Server {

// On an open line of a running battle of the sender's guild, with a "multiplier" of 1 or more. Without the energy for
// it, he is offered some.
void Roll(const Call& call, Battle& battle, std::int64_t line, Document& answer);

}  // namespace Server
