#include "client/guild/members/GuildHistoryHero.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<GuildHistoryHero> registered;

void GuildHistoryHero::Setup(const Bridge::GuildHistoryTopPlayer* topPlayer) {
    Object().SetActive(topPlayer != nullptr);
    if (!topPlayer) return;

    const std::int64_t id = topPlayer->Id.Value;
    const auto profile = GameServices::Data()->PlayersInfo.GetPlayer(id);
    const auto skin = profile && profile->Skin.Present() ? std::optional(profile->Skin.Value) : std::nullopt;
    _avatar->Setup(id, {.CountryFlag = true});
    if (_hero) {
        _hero->Setup(skin, profile ? profile->Mount : Bridge::PlayerMount{}, id);
        _hero->Object().SetActive(profile != nullptr);
    } else if (_skarrow) {
        _skarrow->Load(skin, id);
    }
    _name->SetText(profile ? profile->Name() : "");
    _killed->SetText(topPlayer->Killed.Value);
    _mvps->SetText(topPlayer->Mvps.Value);
    _seasons->SetText(topPlayer->Seasons.Value);
}

}  // namespace Velmora
