// The guilds that the client knows, and their members. Queries give null for "none".
#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/guild/GuildBannerLook.h"
#include "game/model/player/LastSeen.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

enum class GuildType { Close, Open };  // a closed guild is joined by application

}  // namespace Velmora

namespace Velmora::Bridge {

class GuildMember : public Entity {
public:
    std::string Name() const;  // as players read it
    std::int64_t LastTimestamp() const { return _lastSeen.Timestamp(); }
    void SetOnlineTimestamp(std::int64_t timestamp) { _lastSeen.Mark(timestamp); }
    bool IsOnline(std::int64_t now, std::int64_t delaySeconds) const { return _lastSeen.IsOnline(now, delaySeconds); }

    std::int64_t Id = 0;  // below 0 for those that the tutorial makes up
    Primitive<std::string> NameData;
    Primitive<int> Level;
    Primitive<bool> GuildMaster;
    Primitive<bool> Deputy;
    Primitive<std::int64_t> Xp;
    Primitive<PlayerSkin> Skin;
    Primitive<std::int64_t> AvatarTimestamp;
    Primitive<std::string> CountryCode;
    PlayerMount Mount;
    Primitive<std::int64_t> LevelUpTimestamp;

protected:
    void List(Members& members) override;

private:
    LastSeen _lastSeen;
};

// By player id.
class GuildMembers : public Map<std::int64_t, GuildMember> {
public:
    // Below 0 if `a` is listed first: the higher level, then who reached it earlier.
    static int GuildMembersComparer(const GuildMember& a, const GuildMember& b);

    std::shared_ptr<GuildMember> GetMember(std::int64_t id) const { return Find(id); }
    std::shared_ptr<GuildMember> GetGuildMaster() const;
    std::vector<std::shared_ptr<GuildMember>> GetDeputies() const;
    std::vector<std::shared_ptr<GuildMember>> GetMembers() const;  // sorted; equals in the order of their arrival
    // The first of GetMembers. One that the tutorial made up counts only if there is no real one.
    std::shared_ptr<GuildMember> GetTheBestMember(bool ignoreMyself, std::int64_t playerId) const;
};

class Guild : public Entity {
public:
    Velmora::GuildType GuildType() const;

    std::int64_t Id = 0;
    Primitive<std::string> Name;
    Array<std::int64_t> BattleIds;  // of its current battles
    Primitive<std::string> Description;
    Primitive<std::int64_t> Power;
    Primitive<std::string> Country;
    GuildMembers Members;         // absent until the guild's details have come
    Primitive<int> MembersCount;  // may be known without them
    Primitive<GuildBannerLook> Banner;
    Primitive<int> ReqLevel;
    Primitive<std::int64_t> GmMessageCooldownTs;  // no further message to all before this time
    Primitive<std::int64_t> PinExpiredTs;
    Primitive<std::string> PinMessage;
    Primitive<int> Division;
    Primitive<int> IsOpen;  // absent is open: ask GuildType
    Primitive<int> MembersFromMyCountryCount;
    Primitive<int> ApplicationSent;   // above 0: the player has applied here
    Primitive<int> InvitationExists;  // above 0: it has invited the player

protected:
    void List(Tessane::Members& members) override;
};

class Guilds : public Map<std::int64_t, Guild> {
public:
    std::shared_ptr<Guild> GetGuild(std::int64_t guildId) const { return Find(guildId); }
    std::vector<std::shared_ptr<Guild>> GetAll() const { return Values(); }
    // Id 0 is nobody. Of several guilds that list a player, the one that arrived first counts.
    std::shared_ptr<GuildMember> FindGuildMember(std::int64_t id) const;
    std::shared_ptr<Guild> FindGuildByGuildMember(std::int64_t heroId) const;

    // The next members that a guild is sent replace all that it has, so that those who have left meanwhile go. False
    // takes that back: if only changes are sent, all other members must stay.
    void MarkAllGuildMembersDirty(bool areDirty = true);
};

}  // namespace Velmora::Bridge
