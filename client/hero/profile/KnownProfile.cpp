/*
 * Looks a player up as the own player, then among the loaded profiles, then in the guilds' member
 * lists; the first hit wins. A member list yields no message, and a player found nowhere gets
 * empty texts and guild 0.
 */
#include "client/hero/profile/KnownProfile.h"

#include "game/model/Root.h"

namespace Velmora {

KnownProfile KnownProfileOf(const Bridge::Root& data, std::int64_t playerId) {
    const Bridge::Player& me = data.Player;
    if (playerId == me.Id.Value) return {me.Name.Value, me.InfoMessage.Value, me.GuildId.Value};
    if (const auto info = data.PlayersInfo.GetPlayer(playerId))
        return {info->Name(), info->InfoMessage.Value, info->GuildId.Value};
    if (const auto guild = data.Guilds.FindGuildByGuildMember(playerId))
        return {guild->Members.GetMember(playerId)->Name(), "", guild->Id};
    return {};
}

}  // namespace Velmora
