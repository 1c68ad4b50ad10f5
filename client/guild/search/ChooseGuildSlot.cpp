#include "client/guild/search/ChooseGuildSlot.h"

#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ChooseGuildSlot> registered{{"Join", &ChooseGuildSlot::Join}};

void ChooseGuildSlot::Setup(const std::shared_ptr<const Bridge::Guild>& guild, Callback<std::int64_t> onClick) {
    _guildId = guild ? guild->Id : 0;
    _onClick = std::move(onClick);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildBanner->Setup(BannerOf(guild), true);
}

void ChooseGuildSlot::Join() {
    if (_guildId != 0) _onClick(_guildId);
}

}  // namespace Velmora
