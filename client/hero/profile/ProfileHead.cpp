#include "client/hero/profile/ProfileHead.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<ProfileHead> registered;

void ProfileHead::Setup(const std::string& userName, std::int64_t guildId) {
    const auto guild = GameServices::Data()->Guilds.GetGuild(guildId);
    _userName->SetText(userName);
    _guildBanner->Setup(guildId);
    _guildName->SetText(guild ? guild->Name.Value : "");
}

}  // namespace Velmora
