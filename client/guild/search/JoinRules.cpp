#include "client/guild/search/JoinRules.h"

#include "game/model/Root.h"

namespace Velmora {

std::optional<JoinRefusal> CheckJoin(const Bridge::Root& data, std::int64_t guildId, int maxGuildSize, JoinWay way) {
    const bool isInvited = way == JoinWay::Invitation;
    if (guildId == 0) return JoinRefusal{isInvited ? "Guild id in invitation equals 0" : "guildId is 0"};
    if (!isInvited && data.Player.GuildId.Value == guildId) return JoinRefusal{"player already in this guild"};
    const auto guild = data.Guilds.GetGuild(guildId);
    if (!guild) return JoinRefusal{"guild is null"};
    if (data.Player.Level.Present() && guild->ReqLevel.Value > data.Player.Level.Value)
        return JoinRefusal{"I_LEVEL_REQ_NOT_MET", true, guild->ReqLevel.Value};
    if (way == JoinWay::Application) return std::nullopt;
    if (IsFull(*guild, maxGuildSize)) return JoinRefusal{"SERVER-GUILD-FULL", true};
    return CheckLeaving(data);
}

std::optional<JoinRefusal> CheckLeaving(const Bridge::Root& data) {
    const auto own = data.Guilds.GetGuild(data.Player.GuildId.Value);
    const bool leadsOthers = own && data.Player.AmIGuildMaster(data.Guilds) && own->MembersCount.Value >= 2;
    return leadsOthers ? std::optional(JoinRefusal{"SERVER-CANNOT-REMOVE-GUILD-MASTER", true}) : std::nullopt;
}

bool IsFull(const Bridge::Guild& guild, int maxGuildSize) {
    return maxGuildSize > 0 && guild.MembersCount.Value >= maxGuildSize;
}

std::vector<std::shared_ptr<const Bridge::Guild>> FoundGuildsWithRoom(const Bridge::Root& data) {
    std::vector<std::shared_ptr<const Bridge::Guild>> found;
    for (const std::int64_t id : data.GuildSearchResult)
        if (const auto guild = data.Guilds.GetGuild(id); guild && !IsFull(*guild, data.Setup.GuildMembersCount.Value))
            found.push_back(guild);
    return found;
}

int DivisionCapOf(const Bridge::Root& data, std::int64_t guildId) {
    const auto guild = data.Guilds.GetGuild(guildId);
    const bool isLimited = guild && data.StaticGameSettings.DivisionLimitsEnabled.Value;
    return isLimited ? data.DivisionLevels.GetCap(guild->Division.Value) : 0;
}

}  // namespace Velmora
