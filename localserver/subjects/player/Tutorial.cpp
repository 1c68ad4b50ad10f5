// Where a player stands in the tutorial, and its gift. The steps themselves are the client's.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

constexpr std::int64_t Version = 15, BeyondTheEnd = 999;
constexpr std::string_view GiftStep = "dialogue 4 after skirmish";

Document SavedAt(std::int64_t step) { return {{"tut_ver", Version}, {"ret_to_step", step}}; }

void KeepProgress(const Call& call, Document&) {
    if (!call.Sender || !call.Request.contains("tut_ver")) return;
    Document& saved = call.Sender->Own["tutorial"];
    saved["tut_ver"] = NumberIn(call.Request, "tut_ver");
    if (call.Request.contains("return_to_step")) saved["ret_to_step"] = NumberIn(call.Request, "return_to_step");
}

void TellProgress(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    if (!player.Own["tutorial"].empty())
        answer["tutorial"] = player.Own["tutorial"];
    else if (call.World.Settings.NewPlayersHaveGuild && player.Guild() == 0)
        answer["tutorial"] = SavedAt(BeyondTheEnd);  // the player is not new, but has lost their first guild
}

void SaveStep(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    if (TextIn(call.Request, "step_name") != GiftStep || player.Own["tutorial_gift"].contains("given")) return;
    player.Own["tutorial_gift"]["given"] = true;
    using boost::json::array;
    const Document energy{{"en", 10}}, chestKeys{{"skins", array{153}}, {"skins_amount", array{2}}};
    GrantReward(call.World, player, call.World.Settings.Product == "kestrow" ? energy : chestKeys, answer);
}

bool SetStep(World& world, std::string_view argument, std::int64_t) {
    const auto step = ParseNumber(argument);
    if (!step) return false;
    world.Saved["tutorial"] = SavedAt(*step);
    for (auto& [id, player] : world.Players) player.Own["tutorial"] = SavedAt(*step);
    return true;
}

void Welcome(World& world, Player& player, std::int64_t) { player.Own["tutorial"] = world.Saved["tutorial"]; }

const Registered registered{{.Welcome = Welcome,
                             .Tasks = {{"logged/player/savetutorial", SaveStep}},
                             .Additions = {{AnyTask, KeepProgress}, {LoginTask, TellProgress}},
                             .Controls = {{"tutorial <step>", SetStep}}}};

}  // namespace

}  // namespace Server
