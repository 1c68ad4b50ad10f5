/*
 * Finds guilds, the player's own guild and its master in the model, passing null along at each
 * missing step. OwnGuildMaster builds on OwnGuild.
 */
#include "client/shell/KnownGuild.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"

namespace Velmora {

std::shared_ptr<const Bridge::Guild> KnownGuild(std::int64_t guildId) {
    const auto data = GameServices::Data();
    return data ? data->Guilds.GetGuild(guildId) : nullptr;
}

std::shared_ptr<const Bridge::Guild> OwnGuild() {
    const auto data = GameServices::Data();
    return data ? data->Guilds.GetGuild(data->Player.GuildId.Value) : nullptr;
}

std::shared_ptr<const Bridge::GuildMember> OwnGuildMaster() {
    const auto guild = OwnGuild();
    return guild ? guild->Members.GetGuildMaster() : nullptr;
}

std::optional<Bridge::GuildBannerLook> BannerOf(const std::shared_ptr<const Bridge::Guild>& guild) {
    // No guild and a guild without a banner give the same answer, so callers can't tell them
    // apart.
    if (!guild || !guild->Banner.Present()) return std::nullopt;
    return guild->Banner.Value;
}

}  // namespace Velmora
