/*
 * Decides in two steps about inviting a player to the own guild. MayOfferInvitation tells whether
 * there is an offer at all, and ObjectionToInviting then names the first rule that stands against
 * it. Both only read the model.
 */
#include "client/hero/profile/InvitationRules.h"

#include "game/model/Root.h"

namespace Velmora {

bool MayOfferInvitation(const Bridge::Root& data, std::int64_t playerId) {
    const Bridge::Player& me = data.Player;
    // A guild id without a value counts as 1 and passes; a known 0 means no guild and ends it
    // here.
    if (playerId < 1 || playerId == me.Id.Value || me.GuildId.ValueOr(1) < 1) return false;
    const auto guild = data.Guilds.GetGuild(me.GuildId.Value);
    return data.LatestViewedPlayerProfile.Present() && !(guild && guild->Members.GetMember(playerId));
}

std::string_view ObjectionToInviting(const Bridge::Root& data, std::int64_t playerId) {
    if (const auto guild = data.Guilds.GetGuild(data.Player.GuildId.Value)) {
        const bool leads = data.Player.AmIGuildMaster(data.Guilds) || data.Player.AmIDeputy(data.Guilds);
        if (data.StaticGameSettings.InvitationGmOnly.Value && guild->GuildType() == GuildType::Close && !leads)
            return "I_GUILD_INVITE_POS_REQ_NOT_MET";
        const auto profile = data.PlayersInfo.GetPlayer(playerId);
        // A player whose profile is not loaded counts as level 0, so a required level of 1 already
        // objects.
        if ((profile ? profile->Level.Value : 0) < guild->ReqLevel.Value) return "I_GUILD_INVITE_LEVEL_REQ_NOT_MET";
    }
    return data.LatestViewedPlayerProfile.InvitationExists.Value > 0 ? "I_GUILD_INVITE_ALREADY_INVITED" : "";
}

}  // namespace Velmora
