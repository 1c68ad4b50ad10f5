// The battles as the client asks for them.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

struct Call;

// The battle of the request's "battle_id". Null if it is gone or has no such line; the answer then says so.
Battle* AskedBattle(const Call& call, Document& answer, std::int64_t line = 0);

}  // namespace Server
