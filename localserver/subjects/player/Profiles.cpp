// What players learn about each other.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

void GetProfile(const Call& call, Document& answer) {
    const PlayerId id = NumberIn(call.Request, "id");
    if (const auto profile = DescribeProfile(call.World, id, call.Now))
        DocumentAt(answer, "pinfo")[Key(id)] = *profile;
    else
        answer["ysmg"] = "There is no such player.";
}

const Registered registered{{.Tasks = {{"logged/player/getprofile", GetProfile}}}};

}  // namespace

}  // namespace Server
