// What the world's own people write in the chats: the lines of Chat.json, each in all its languages.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// This guild's next one of the list, in the words of who writes it.
std::string NextLine(World& world, GuildId guild, std::string_view list, PlayerId writer);

// One of the lines in this language, or else in English. All other texts come back as they are.
std::string TranslateLine(const World& world, std::string_view text, std::string_view language);

}  // namespace Server
