// New players, the login, and the energy that comes with time.
#include "localserver/world/Subject.h"

namespace Server {

namespace {

void Open(World& world, std::int64_t) {
    Add(DocumentAt(world.StaticData, "setup"),
        {{"rate_en", world.Settings.EnergySeconds}, {"rate_en_pass", world.Settings.EnergyPassSeconds}});
}

void Advance(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) RenewEnergy(world, player, now);
}

void CreatePlayer(const Call& call, Document& answer) {
    const Player& player = call.World.AddPlayer(call.Now);
    answer["login"] = {{"id", player.Id()}, {"token", player.Token}};
}

void RefreshPlayer(const Call& call, Document& answer) { answer["player"] = DescribePlayer(*call.Sender, call.Now); }

void LogIn(const Call& call, Document& answer) {
    if (const std::string_view country = TextIn(call.Request, "country_code"); !country.empty())
        call.Sender->Wire["cc"] = country;
    RefreshPlayer(call, answer);
    const Document own = call.Sender->Own.Whole();
    for (const auto& belonging : DocumentIn(call.World.Content, "Belongings"))
        Add(answer, Only(own, {belonging.key()}));
}

// Some things are told by one answer only. A player who comes back without having asked anything since may have lost
// that answer with the connection, so the login repeats them.
void RepeatWhatWasLost(const Call& call, Document& answer) {
    const std::string_view task = TextIn(call.Request, "task");
    if (!call.Sender || !task.starts_with("logged/")) return;
    Document& toldOnce = call.Sender->Passing["told_once"];
    if (task == LoginTask || task == RestoreTask)
        Add(answer, toldOnce);
    else
        toldOnce = Only(answer, {"chest_result", "levelup_rewards", "friend_code_status", "application_id"});
}

const Registered registered{{.Stage = Stage::Players,
                             .Open = Open,
                             .Advance = Advance,
                             .Tasks = {{"unlogged/createplayer", CreatePlayer},
                                       {LoginTask, LogIn},
                                       {"logged/player/void", RefreshPlayer},
                                       {RestoreTask, LogIn}}}};
const Registered repeating{{.Stage = Stage::Last, .Additions = {{AnyTask, RepeatWhatWasLost}}}};

}  // namespace

}  // namespace Server
