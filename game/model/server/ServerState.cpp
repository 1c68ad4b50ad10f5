#include "game/model/server/ServerState.h"

namespace Velmora::Bridge {

void TutorialSave::List(Members& members) { members("ret_to_step", ReturnToStep)("tut_ver", TutorialVersion); }

}  // namespace Velmora::Bridge
