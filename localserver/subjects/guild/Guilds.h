// The guilds and their people: the world's own, and the players who have joined them.
#pragma once
#include "localserver/world/Player.h"

#include <vector>

namespace Server {

constexpr std::string_view NoSuchGuild = "There is no such guild.";

constexpr std::int64_t LowestDivision = 3;  // the first is the best

enum class Role { None, Member, Deputy, Master };  // by rank

// The guild's entry in World::Guilds. A change outlives the server only after SaveGuild.
Document& GuildAt(World& world, GuildId guild);
void SaveGuild(World& world, GuildId guild);  // what its master can edit, and who of the world's own people is in it

std::vector<PlayerId> OwnPeopleOf(const World& world, GuildId guild);      // for 0, those without a guild
std::vector<PlayerId> PresentPeopleOf(const World& world, GuildId guild);  // those online, or else all
std::vector<PlayerId> MembersOf(const World& world, GuildId guild);        // the world's own first, then the players
// Who stands on a battle's lines for the guild, as team 1 or 2: its own people, and sellswords if those are too few.
std::vector<PlayerId> FightersOf(const World& world, GuildId guild, std::int64_t team);
Document& OwnPerson(World& world, PlayerId id);
// What the world's own people write stands once in the content, with a text for each language: {"en": "On my way.",
// "de": "Bin unterwegs.", …}. This gives the text in the language of the person's flag, or else in English.
std::string_view WordsOf(const World& world, PlayerId ownPerson, const Document& line);
bool HasRoom(const World& world, GuildId guild);
std::int64_t PowerOf(const World& world, GuildId guild);                      // "p": the levels of its people together
bool IsBelowLevelCap(const World& world, GuildId guild, std::int64_t level);  // that of its division, if it has one

GuildId GuildOf(const World& world, PlayerId id);
Role RoleOf(const World& world, GuildId guild, PlayerId id);  // None unless they are in it
PlayerId MasterOf(const World& world, GuildId guild);         // 0 for an empty one
// These two only note the change; Membership.h does all that follows from it.
void SetRole(World& world, PlayerId id, Role role);
void SetGuild(World& world, PlayerId id, GuildId guild);  // as a plain member; 0: none

Document DescribeMember(const World& world, PlayerId id, std::int64_t now);                  // for "members"
std::optional<Document> DescribeProfile(const World& world, PlayerId id, std::int64_t now);  // for "pinfo"
Document DescribeGuild(const World& world, GuildId guild, std::int64_t now);                 // with members and battles
Document DescribeGuilds(const World& world, std::int64_t now);  // for "guilds": those that fight
// Each adds an entry to the "pinfo" or the "guilds" of a document. The guild comes without its members.
void AddProfile(const World& world, PlayerId id, Document& news, std::int64_t now);
void AddGuildOutline(const World& world, GuildId guild, std::string_view viewersCountry, Document& news,
                     std::int64_t now);

void TellGuild(World& world, GuildId guild, const Document& news, std::int64_t now, PlayerId except = 0);
// Tells all other players of a change, since rankings, profiles and other guilds' lists show this person too. The
// guild's power comes with it.
void TellOfPerson(World& world, PlayerId id, std::int64_t now);

}  // namespace Server
