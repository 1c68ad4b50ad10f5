#pragma once
#include "game/model/guild/GuildBannerLook.h"

#include <cstdint>

namespace Velmora::GuildBannerLooks {

inline constexpr Bridge::GuildBannerLook MissingSkin{};

// MissingSkin for a guild without a banner, and, with a warning, for one that is not known.
Bridge::GuildBannerLook GetBanner(std::int64_t guildId);

}  // namespace Velmora::GuildBannerLooks
