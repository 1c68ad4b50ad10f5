/*
 * Shows the flag of a guild's country in an image. Each Setup drops the request before it and
 * hides the image, then asks CountryFlags for a sprite; the answer fills the image and shows it
 * unless the sprite is null.
 */
#include "client/guild/widgets/GuildCountryFlag.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/players/CountryFlags.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildCountryFlag> registered;

void GuildCountryFlag::Setup(std::int64_t guildId) { Setup(KnownGuild(guildId)); }

void GuildCountryFlag::Setup(const std::shared_ptr<const Bridge::Guild>& guild) {
    // Without this, a flag still on its way for the guild before could land on this one.
    _flag.Stop();
    _image->SetEnabled(false);
    const auto flags = GameServices::TryGetService<CountryFlags>();
    if (!guild || !flags) return;
    flags->GetFlag(guild->Country.Value, Late(_flag, [this](const Sprite& flag) {
                       _image->SetSprite(flag);
                       _image->SetEnabled(flag != nullptr);
                   }));
}

}  // namespace Velmora
