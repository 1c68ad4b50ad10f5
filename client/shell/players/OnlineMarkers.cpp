#include "client/shell/players/OnlineMarkers.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameSettings.h"

namespace Velmora {

namespace {

const Registered<OnlineMarkers> registered;

int OnlineDelaySeconds() {
    const auto settings = GameSettings::Get();
    return settings ? settings->OnlineLastTimestampDelaySec : 60;
}

}  // namespace

void OnlineMarkers::OnWake() {
    GameServices::AddService(this);
    Listen<Bridge::Guilds>([this] { _cachedGuildMembers.clear(); });
    Listen<Bridge::BattleLog>([this] { _cachedFighterLogs.clear(); });
    Listen<Bridge::OnlinePlayers>(&OnlineMarkers::MarkAsSeen);
}

void OnlineMarkers::OnDestroy() { GameServices::RemoveService(this); }

bool OnlineMarkers::IsOnline(std::int64_t playerId) {
    const auto data = GameServices::Data();
    if (playerId <= 0 || !data) return false;
    if (playerId == data->Player.Id.Value || data->OnlinePlayers.IsOnline(playerId)) return true;

    const auto wasJustSeen = [](const auto& entry) {
        return entry && entry->IsOnline(GameServices::GetCurrentTimestamp(), OnlineDelaySeconds());
    };
    auto& member = _cachedGuildMembers[playerId];
    if (!member) member = data->Guilds.FindGuildMember(playerId);
    return wasJustSeen(member) || wasJustSeen(data->PlayersInfo.GetPlayer(playerId));
}

int OnlineMarkers::GuildOnlineCounter(std::int64_t guildId) {
    const auto data = GameServices::Data();
    const auto guild = data ? data->Guilds.GetGuild(guildId) : nullptr;
    if (!guild) return 0;
    int count = 0;
    for (const auto& [id, member] : guild->Members) count += IsOnline(id);
    return count;
}

int OnlineMarkers::BattleOnlineCounter(std::int64_t battleId, std::int64_t guildId) {
    return static_cast<int>(
        std::ranges::count_if(FightersOf(battleId, guildId), [this](std::int64_t id) { return IsOnline(id); }));
}

// So a player who drops out of the list stays online for the usual delay.
void OnlineMarkers::MarkAsSeen(const Bridge::OnlinePlayers& online) {
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    for (const std::int64_t id : online) {
        if (const auto info = data.PlayersInfo.GetPlayer(id)) info->SetOnlineTimestamp(now);
        if (const auto member = data.Guilds.FindGuildMember(id)) member->SetOnlineTimestamp(now);
    }
}

const OnlineMarkers::PlayerIds& OnlineMarkers::FightersOf(std::int64_t battleId, std::int64_t guildId) {
    const auto [entry, isNew] = _cachedFighterLogs.try_emplace({battleId, guildId});
    PlayerIds& ids = entry->second;
    const auto data = GameServices::Data();
    const auto battle = isNew && data ? data->BattleLog.GetBattle(battleId) : nullptr;
    if (!battle) return ids;

    const bool isFirstTeam = guildId == battle->Guild1Id.Value;
    for (const auto& [index, line] : battle->Lines)
        for (const auto& [id, fighter] : *line)
            if ((fighter->Team.Value == 1) == isFirstTeam && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    return ids;
}

}  // namespace Velmora
