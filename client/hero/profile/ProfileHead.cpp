/*
 * Hands the name to the label and the guild id to the banner; the avatar stays the screen's task.
 */
#include "client/hero/profile/ProfileHead.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"

namespace Velmora {

static const Registered<ProfileHead> registered;

void ProfileHead::Setup(const std::string& userName, std::int64_t guildId) {
    _userName->SetText(userName);
    _guildBanner->Setup(guildId);
}

}  // namespace Velmora
