#include "client/shell/players/PlayerFacts.h"

#include "game/model/Root.h"

namespace Velmora::PlayerFacts {

namespace {

// Reads the first entry that there is of the player.
template <class T, class Read>
T ReadEntry(const Bridge::Root& data, std::int64_t playerId, Read read) {
    if (data.Player.Id.Value == playerId) return read(data.Player);
    if (const auto member = data.Guilds.FindGuildMember(playerId)) return read(*member);
    if (const auto info = data.PlayersInfo.GetPlayer(playerId)) return read(*info);
    return {};
}

std::shared_ptr<const Bridge::Guild> GuildOf(const Bridge::Root& data, std::int64_t playerId) {
    if (data.Player.Id.Value == playerId) return data.Guilds.GetGuild(data.Player.GuildId.Value);
    if (const auto guild = data.Guilds.FindGuildByGuildMember(playerId)) return guild;
    const auto info = data.PlayersInfo.GetPlayer(playerId);
    return info ? data.Guilds.GetGuild(info->GuildId.Value) : nullptr;
}

}  // namespace

std::optional<int> LevelOf(const Bridge::Root& data, std::int64_t playerId) {
    return ReadEntry<std::optional<int>>(data, playerId, [](const auto& entry) {
        return entry.Level.Present() ? std::optional(entry.Level.Value) : std::nullopt;
    });
}

std::int64_t AvatarTimestampOf(const Bridge::Root& data, std::int64_t playerId) {
    return ReadEntry<std::int64_t>(data, playerId, [](const auto& entry) { return entry.AvatarTimestamp.Value; });
}

std::string CountryCodeOf(const Bridge::Root& data, std::int64_t playerId) {
    const auto hasCode = [](const auto& entry) { return entry && entry->CountryCode.Present(); };
    if (data.Player.Id.Value == playerId && hasCode(&data.Player)) return data.Player.CountryCode.Value;
    if (const auto member = data.Guilds.FindGuildMember(playerId); hasCode(member)) return member->CountryCode.Value;
    if (const auto info = data.PlayersInfo.GetPlayer(playerId); hasCode(info)) return info->CountryCode.Value;
    const auto fighter = data.BattleLog.GetAnyBattleFighter(playerId);
    return fighter ? fighter->CountryCode.Value : "";
}

bool HasReachedLevelCap(const Bridge::Root& data, std::int64_t playerId) {
    if (!data.StaticGameSettings.DivisionLimitsEnabled.Value) return false;
    const auto guild = GuildOf(data, playerId);
    const int cap = data.DivisionLevels.GetCap(guild ? guild->Division.Value : 0);
    return cap >= 1 && LevelOf(data, playerId).value_or(0) >= cap;
}

}  // namespace Velmora::PlayerFacts
