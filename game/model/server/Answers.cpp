#include "game/model/server/Answers.h"

namespace Velmora::Bridge {

void Login::List(Members& members) { members("id", Id)("token", Token); }

void Console::List(Members& members) { members("msg", Response)("ok", Success); }

void Console::ClearResponse() {
    if (!Response.Present()) return;
    Response.Set("");
    Finish(NumberWhenSet(), Change::ByClient);
}

std::optional<std::string> FriendCodeStatus::Error() const {
    if (!Present() || IsCorrect()) return std::nullopt;
    return Value;
}

}  // namespace Velmora::Bridge
