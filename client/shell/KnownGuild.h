#pragma once
#include "game/model/guild/Guilds.h"

namespace Velmora {

// Null until the server has told of that guild or member, and without the model.
std::shared_ptr<const Bridge::Guild> KnownGuild(std::int64_t guildId);
std::shared_ptr<const Bridge::Guild> OwnGuild();
std::shared_ptr<const Bridge::GuildMember> OwnGuildMaster();

std::optional<Bridge::GuildBannerLook> BannerOf(const std::shared_ptr<const Bridge::Guild>& guild);  // may be null

}  // namespace Velmora
