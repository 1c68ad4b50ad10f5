#include "localserver/world/World.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Tasks.h"

#include <utility>

namespace Server {

namespace {

constexpr std::int64_t OnlineListSeconds = 45;  // a client forgets a list after a minute

Document ReadStaticData(const WorldSettings& settings) {
    Document data = ReadContent("StaticData.json");
    Add(DocumentAt(data, "setup"), {{"rate_en", settings.EnergySeconds}, {"rate_en_pass", settings.EnergyPassSeconds}});
    return data;
}

}  // namespace

World::World(WorldSettings settings, std::map<PlayerId, Player> players, std::int64_t now)
    : Settings(settings),
      StaticData(ReadStaticData(settings)),
      Belongings(ReadContent("Belongings.json")),
      Guilds(ReadContent("Guilds.json")),
      Players(std::move(players)),
      _chance(static_cast<std::uint32_t>(settings.Seed)) {
    OpenLeague(*this, now);
    Advance(now);
    _pushes.clear();  // nobody is connected yet
}

void World::Advance(std::int64_t now) {
    AdvanceLeague(*this, now);
    for (auto& [id, player] : Players) {
        RenewEnergy(*this, player, now);
        RenewGifts(*this, player, now);
    }
    if (now - _onlineListTime < OnlineListSeconds) return;
    _onlineListTime = now;
    const Document online{{"onids", DescribeOnline(*this)}};
    for (const auto& [id, player] : Players)
        if (player.Guild() != 0) Tell(id, online, now);
}

Document World::Answer(const Document& request, std::int64_t now) {
    Document answer = EmptyAnswerTo(request, now);
    const std::string_view task = TextIn(request, "task");
    Player* const sender = SenderOf(request);
    if (task.starts_with("logged/") && !sender)
        answer["error"] = "unknown token";
    else if (const Task perform = FindTask(task))
        perform({*this, sender, request, now}, answer);
    return answer;
}

std::vector<Push> World::TakePushes() { return std::exchange(_pushes, {}); }

Player& World::AddPlayer(std::int64_t now) {
    const PlayerId id = Players.empty() ? FirstPlayerId : Players.rbegin()->first + 1;
    Player& player = Players[id] = NewPlayer(*this, id, now);
    if (!Settings.NewPlayersHaveGuild) return player;

    player.Wire["guild"] = IdOf(Guilds.begin()->key());
    for (auto& [battleId, battle] : League.Battles)
        if (!battle.HasEnded()) Enlist(battle, player);
    Welcome(*this, player, now);
    return player;
}

Player* World::SenderOf(const Document& request) {
    const std::string_view token = TextIn(request, "token");
    for (auto& [id, player] : Players)
        if (!token.empty() && player.Token == token) return &player;
    return nullptr;
}

void World::Tell(PlayerId player, const Document& news, std::int64_t now) {
    Document push{{"ts", now}};
    Add(push, news);
    _pushes.push_back({player, serialize(push)});
}

}  // namespace Server
