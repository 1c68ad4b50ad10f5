// A rating of the game. It is rewarded once, and nobody who has given one is asked again.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

constexpr std::string_view Rated = "rate_tkn";  // in "player"

void Rate(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const bool isDeclined = NumberIn(call.Request, "stars") < 1;
    if (isDeclined || player.Wire.contains(Rated)) return;
    player.Wire[Rated] = true;
    GrantReward(call.World, player, {{"en", call.World.Setup("ratepopup_en")}}, answer);
    DocumentAt(answer, "player")[Rated] = true;
}

const Registered registered{{.Data = "Rating.json", .Tasks = {{"logged/player/addrate", Rate}}}};

}  // namespace

}  // namespace Server
