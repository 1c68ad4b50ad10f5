/*
 * Shows a guild's power as text, looking the guild up first if only its id is given. For a null
 * guild the label is hidden and keeps its old text.
 */
#include "client/guild/widgets/GuildPower.h"

#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildPower> registered;

void GuildPower::Setup(std::int64_t guildId) { Setup(KnownGuild(guildId)); }

void GuildPower::Setup(const std::shared_ptr<const Bridge::Guild>& guild) {
    if (guild) _label->SetText(guild->Power.Value);
    _label->Object().SetActive(guild != nullptr);
}

}  // namespace Velmora
