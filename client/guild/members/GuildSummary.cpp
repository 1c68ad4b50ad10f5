#include "client/guild/members/GuildSummary.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/StringUtils.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<GuildSummary> registered;

void GuildSummary::Setup(std::int64_t guildId) {
    const auto guild = KnownGuild(guildId);
    if (_guildBanner) _guildBanner->Setup(guildId);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildDescription->SetText(guild ? guild->Description.Value : "");
    _isDescribed->SetState(guild && !guild->Description.Value.empty());
    _guildPower->SetText(StringUtils::FormatLongNumber(guild ? guild->Power.Value : 0));
    _membersCount->SetText(guild ? guild->MembersCount.Value : 0, GameServices::Data()->Setup.GuildMembersCount.Value);
    _countryFlag->Setup(guild);
    _guildType->SetState(guild ? guild->GuildType() : GuildType::Open);
}

}  // namespace Velmora
