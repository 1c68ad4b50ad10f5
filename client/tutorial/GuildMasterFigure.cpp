#include "client/tutorial/GuildMasterFigure.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/KnownGuild.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

std::int64_t GuildMasterId() {
    const auto master = OwnGuildMaster();
    return master ? master->Id : 0;
}

void DressAsGuildMaster(const Ref<HeroRenderer>& hero, const Ref<SkarrowDataLoader>& character) {
    const auto master = OwnGuildMaster();
    const auto skin = master ? std::optional(master->Skin.Value) : std::nullopt;
    if (hero) hero->Setup(skin, master ? master->Mount : Bridge::PlayerMount(), GuildMasterId());
    if (character) character->Load(skin, GuildMasterId());
}

}  // namespace Velmora
