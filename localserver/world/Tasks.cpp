#include "localserver/world/Tasks.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/battle/Rolls.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"

#include <sstream>

// "error" stops the game, and is for what a sound client never asks. What can come about in honest play gets "ysmg".

namespace Server {

namespace {

constexpr std::string_view LatestClientVersion = "1.0.1.180";
constexpr std::int64_t LargestConsoleAmount = 1'000'000;

void GetStartupConfig(const Call& call, Document& answer) {
    Add(answer, Only(call.World.StaticData, {"static_gamesettings"}));
}

void Nop(const Call& call, Document& answer) {
    Add(answer, Only(call.World.StaticData, {"staticdata_ts"}));
    answer["assets_ts"] = call.World.Assets.Timestamp();
}

void GetStaticData(const Call& call, Document& answer) {
    Add(answer, call.World.StaticData);
    DocumentAt(answer, "setup")["assets_url"] = call.World.Assets.Url;
    DocumentAt(answer, "setup")["avatar_url"] = call.World.AvatarUrl;
}

void GetFilesInfo(const Call& call, Document& answer) {
    Add(answer, call.World.Assets.ListOf(NumberIn(call.Request, "quality")));
}

void GetLatestVersion(const Call&, Document& answer) { answer["version_latest"] = LatestClientVersion; }

void CheckMaintenance(const Call& call, Document& answer) {
    if (call.Now < call.World.MaintenanceEnd) answer["maintenance_on"] = call.World.MaintenanceEnd - call.Now;
}

void CreatePlayer(const Call& call, Document& answer) {
    const Player& player = call.World.AddPlayer(call.Now);
    answer["login"] = {{"id", player.Id()}, {"token", player.Token}};
}

void GetBattles(const Call& call, Document& answer) {
    answer["guilds"] = DescribeGuilds(call.World, call.Now);
    answer["battle_log"] = DescribeBattles(call.World, call.Sender->Guild(), call.Now);
}

void GetGifts(const Call& call, Document& answer) { answer["gifts"] = call.Sender->Gifts; }

void LogIn(const Call& call, Document& answer) {
    answer["player"] = DescribePlayer(*call.Sender, call.Now);
    GetBattles(call, answer);
    GetGifts(call, answer);
    answer["season"] = DescribeSeason(call.Now);
    Add(answer, call.World.Belongings);
}

void RefreshPlayer(const Call& call, Document& answer) { answer["player"] = DescribePlayer(*call.Sender, call.Now); }

void RestoreFromBackground(const Call& call, Document& answer) {
    RefreshPlayer(call, answer);
    GetGifts(call, answer);
    answer["guilds"] = DescribeGuilds(call.World, call.Now);

    Document battles = DescribeBattles(call.World, call.Sender->Guild(), call.Now);
    std::istringstream known{std::string(TextIn(call.Request, "battle_msg_ids"))};
    for (std::string id, index; std::getline(known, id, ',') && std::getline(known, index, ',');) {
        const auto battle = call.World.League.Battles.find(IdOf(id));
        if (battle == call.World.League.Battles.end()) continue;
        if (ParseNumber(index) == NumberIn(battle->second.Wire, "msgidx"))
            battles.stable_erase(Key(battle->first));
        else
            battles[Key(battle->first)] = battle->second.Wire;
    }
    if (!battles.empty()) answer["battle_log"] = std::move(battles);
}

void RunConsoleCommand(const Call& call, Document& answer) {
    std::istringstream line{std::string(TextIn(call.Request, "param"))};
    std::string command, argument;
    line >> command >> argument;
    if (command.starts_with('.')) command.erase(0, 1);

    if (command == "help") {
        const auto entry = [](std::string_view text) {
            return Document{{"desc", text}, {"args", boost::json::array(1, "amount")}};
        };
        const Document help{{"energy", entry("Sets your energy")}, {"xp", entry("Gives you experience")}};
        answer["console"] = {{"msg", serialize(help)}, {"ok", true}};
        return;
    }

    Player& player = *call.Sender;
    const std::int64_t amount = ParseNumber(argument).value_or(-1);
    const bool isUnderstood = (command == "energy" || command == "xp") && amount >= 0 && amount <= LargestConsoleAmount;
    answer["console"] = {{"msg", isUnderstood ? "done" : "unknown command or wrong amount"}, {"ok", isUnderstood}};
    if (!isUnderstood) return;
    if (command == "energy")
        AddEnergy(call.World, player, amount - NumberIn(player.Wire, "en"), call.Now);
    else
        AddXp(player, amount, answer);
    answer["player"] = DescribeValues(player);
}

void GetProfile(const Call& call, Document& answer) {
    const PlayerId id = NumberIn(call.Request, "id");
    if (const auto profile = DescribeProfile(call.World, id, call.Now))
        DocumentAt(answer, "pinfo")[Key(id)] = *profile;
    else
        answer["ysmg"] = "There is no such player.";
}

void GetGuild(const Call& call, Document& answer) {
    const std::string id = Key(NumberIn(call.Request, "guild_id"));
    if (call.World.Guilds.contains(id))
        answer["guilds"] = Only(DescribeGuilds(call.World, call.Now), {id});
    else
        answer["ysmg"] = "There is no such guild.";
}

void Collect(const Call& call, Document& answer) {
    const std::int64_t id = NumberIn(call.Request, "gift_id");
    if (!CollectGift(*call.Sender, id, answer)) answer["ysmg"] = "This gift is gone.";
    answer["player"] = DescribeValues(*call.Sender);
    DocumentAt(answer, "gifts")[Key(id)] = Document{{"del", 1}};
}

void SendGift(const Call& call, Document& answer) {
    if (!SendChosenGift(call.World, *call.Sender, NumberIn(call.Request, "gift_no"), call.Now))
        answer["ysmg"] = "There is no gift to send.";
}

void GetRanking(const Call& call, Document& answer) { answer["league_ranking"] = DescribeRanking(call.World); }

void GetSchedule(const Call& call, Document& answer) { answer["league_preview"] = DescribeSchedule(call.World); }

// Null, and the answer has its error, when the request names no battle or no line of it.
Battle* AskedBattle(const Call& call, Document& answer, std::int64_t line = 0) {
    const auto battle = call.World.League.Battles.find(NumberIn(call.Request, "battle_id"));
    if (battle == call.World.League.Battles.end())
        answer["error"] = "unknown battle";
    else if (line < 0 || line >= LineCount)
        answer["error"] = "unknown line";
    else
        return &battle->second;
    return nullptr;
}

void GetBattle(const Call& call, Document& answer) {
    const Battle* battle = AskedBattle(call, answer);
    if (!battle) return;
    DocumentAt(answer, "battle_log")[Key(battle->Id)] = battle->Wire;
    if (NumberIn(call.Request, "add_observer")) call.Sender->Observed.insert(battle->Id);
}

void StopObserving(const Call& call, Document&) { call.Sender->Observed.erase(NumberIn(call.Request, "battle_id")); }

void GetLine(const Call& call, Document& answer) {
    const std::int64_t line = NumberIn(call.Request, "line_no");
    if (Battle* battle = AskedBattle(call, answer, line))
        answer["battle_log"] = DescribeLine(*battle, line, battle->Fighters(line));
}

void Move(const Call& call, Document& answer) {
    const std::int64_t line = NumberIn(call.Request, "line");
    Battle* battle = AskedBattle(call, answer, line);
    if (!battle) return;
    if (!battle->TeamOf(call.Sender->Guild()))
        answer["error"] = "not your battle";
    else if (line < battle->FinishedLines())
        answer["error"] = "line finished";
    else if (NumberIn(call.Request, "multiplier") < 1)
        answer["error"] = "wrong multiplier";
    else if (call.Now < battle->Start())  // the client has taken the stake already
        Add(answer, {{"ysmg", "This battle has not begun."}, {"player", DescribeValues(*call.Sender)}});
    else
        Roll(call, *battle, line, answer);
}

constexpr std::pair<std::string_view, Task> Tasks[] = {
    {"unlogged/getpreconfig", GetStartupConfig},
    {"unlogged/nop", Nop},
    {"unlogged/getstaticdata", GetStaticData},
    {"unlogged/getlatestclientversion", GetLatestVersion},
    {"unlogged/createplayer", CreatePlayer},
    {"logged/player/init", LogIn},
    {"logged/player/void", RefreshPlayer},
    {"logged/player/backgroundrestore", RestoreFromBackground},
    {"logged/player/console", RunConsoleCommand},
    {"logged/player/getprofile", GetProfile},
    {"logged/player/getgifts", GetGifts},
    {"logged/player/collectgift", Collect},
    {"logged/guild/getotherguild", GetGuild},
    {"logged/battle/getleagueranking", GetRanking},
    {"logged/battle/getleague", GetSchedule},
    {"logged/battle/getbattlesinfo", GetBattles},
    {"logged/battle/getbattle", GetBattle},
    {"logged/battle/delobserver", StopObserving},
    {"logged/battle/getline", GetLine},
    {"logged/battle/move", Move},
    {"logged/battle/sendgift", SendGift},
    {"unlogged/getfilesinfo", GetFilesInfo},
    {"unlogged/checkmaintenance", CheckMaintenance},
};

}  // namespace

Task FindTask(std::string_view name) {
    for (const auto& [known, task] : Tasks)
        if (known == name) return task;
    return nullptr;
}

}  // namespace Server
