// The guilds and their people: the world's own from Guilds.json, and the players who have joined them.
#pragma once
#include "localserver/world/Player.h"

#include <vector>

namespace Server {

std::vector<PlayerId> OwnPeopleOf(const World& world, GuildId guild);  // none for an unknown guild
Document& OwnPerson(World& world, GuildId guild, PlayerId id);         // his entry in "members"

Document DescribeGuilds(const World& world, std::int64_t now);  // for "guilds": all, with members and battles
std::optional<Document> DescribeProfile(const World& world, PlayerId id, std::int64_t now);  // for "pinfo"

}  // namespace Server
