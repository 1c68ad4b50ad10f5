// The battles as the client asks for them.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

struct Call;

// By "battle_id". Null, and the answer says why, when the request names a battle that is gone, or no line of it.
Battle* AskedBattle(const Call& call, Document& answer, std::int64_t line = 0);

}  // namespace Server
