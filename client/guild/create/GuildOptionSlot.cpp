/*
 * Puts an option into words by choosing a text key and then filling it. The overloads of Write let
 * one Setup template serve levels and types alike.
 */
#include "client/guild/create/GuildOptionSlot.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildOptionSlot> registered{{"OnClick", &GuildOptionSlot::OnClick}};

void GuildOptionSlot::Write(TextSetter& label, int requiredLevel) {
    // Level 0 takes the text without a limit, 10 the one with it.
    label.Setup(requiredLevel > 0 ? "T_GUILD_REQUIRED_LEVEL" : "T_GUILD_REQUIRED_LEVEL_NO_LIMIT");
    label.SetText(requiredLevel);
}

void GuildOptionSlot::Write(TextSetter& label, GuildType type) {
    label.Setup(type == GuildType::Open ? "T_GUILD_TYPE_OPEN" : "T_GUILD_TYPE_CLOSE");
    label.SetText();
}

}  // namespace Velmora
