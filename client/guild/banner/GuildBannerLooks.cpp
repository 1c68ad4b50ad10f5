/*
 * Finds a guild's banner by the guild's id, and answers with MissingSkin where there is none to
 * give.
 */
#include "client/guild/banner/GuildBannerLooks.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"

#include <fmt/format.h>

namespace Velmora {

Bridge::GuildBannerLook GuildBannerLooks::GetBanner(std::int64_t guildId) {
    if (const auto guild = KnownGuild(guildId)) return guild->Banner.Present() ? guild->Banner.Value : MissingSkin;
    // Id 0 gets the same answer without a warning.
    if (guildId != 0)
        Services::Log().Warning(fmt::format("guild banner not found, missing guild data, id: {}", guildId));
    return MissingSkin;
}

}  // namespace Velmora
