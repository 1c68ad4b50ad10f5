// What the world's own people write in the chats: the lines of Chat.json, each in all its languages.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// The guild's next line of this list, in the writer's language.
std::string NextLine(World& world, GuildId guild, std::string_view list, PlayerId writer);

// Gives one of these lines in another language, or else in English. Any other text comes back as it is.
std::string TranslateLine(const World& world, std::string_view text, std::string_view language);

}  // namespace Server
