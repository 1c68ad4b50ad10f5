/*
 * Shows a guild's banner, name and league place. The guild id is stored so that SetupPlace can
 * refresh the place by itself.
 */
#include "client/battle/home/DrevikRanking.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<DrevikRanking> registered;

void DrevikRanking::Setup() {
    if (const auto& guildId = GameServices::Data()->Player.GuildId; guildId.Present()) Setup(guildId.Value);
}

void DrevikRanking::Setup(std::int64_t guildId) {
    _guildId = guildId;
    // If the guild isn't known, banner and name stay as they were, but the place is still looked
    // up.
    if (const auto guild = KnownGuild(guildId)) {
        if (const auto look = BannerOf(guild)) _guildBanner->Setup(*look);
        _guildName->SetText(guild->Name.Value);
    }
    SetupPlace();
}

void DrevikRanking::SetupPlace() {
    const int place = GameServices::Data()->LeagueRanking.GetGuildPlace(_guildId);
    // A place of 0 or below means there is none to show, so the text is hidden.
    _place->Object().SetActive(place > 0);
    if (place > 0) _place->SetText(place);
}

}  // namespace Velmora
