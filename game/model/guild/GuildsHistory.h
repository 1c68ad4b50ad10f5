// What guilds have achieved in past seasons.
#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

class GuildHistoryTrophy : public Entity {
public:
    Primitive<std::int64_t> StaticId;  // in StaticTrophies
    Primitive<int> SeasonNo;
    Primitive<int> DivisionNo;

protected:
    void List(Members& members) override;
};

class GuildHistoryTopPlayer : public Entity {
public:
    Primitive<std::int64_t> Id;
    Primitive<std::int64_t> Killed;
    Primitive<std::int64_t> Mvps;
    Primitive<std::int64_t> Seasons;

protected:
    void List(Members& members) override;
};

class GuildHistory : public Entity {
public:
    Array<GuildHistoryTrophy> Trophies;
    Array<GuildHistoryTopPlayer> TopPlayers;

protected:
    void List(Members& members) override;
};

class GuildsHistory : public Map<std::int64_t, GuildHistory> {
public:
    std::shared_ptr<GuildHistory> Get(std::int64_t guildId) const { return Find(guildId); }  // or null
};

}  // namespace Velmora::Bridge
