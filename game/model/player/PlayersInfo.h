// What is known of other players.
#pragma once
#include "framework/net/mirror/Array.h"
#include "framework/net/mirror/Map.h"
#include "game/model/player/LastSeen.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerName.h"
#include "game/model/player/PlayerSeasonPassData.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora::Bridge {

// A public profile. Members that Player has too mean the same.
class PlayerInfo : public Entity {
public:
    std::string Name() const { return ShownPlayerName(NameData.Value); }

    std::int64_t LastTimestamp() const { return _lastSeen.Timestamp(); }
    bool IsOnline(std::int64_t now, std::int64_t delaySeconds) const { return _lastSeen.IsOnline(now, delaySeconds); }
    void SetOnlineTimestamp(std::int64_t timestamp) { _lastSeen.Mark(timestamp); }

    std::int64_t Id = 0;
    Primitive<std::int64_t> GuildId;
    Primitive<std::string> NameData;
    PrimitiveBuffered<std::int64_t> Energy;
    PrimitiveBuffered<int> Shields;
    PrimitiveBuffered<std::int64_t> Xp, XpForCurrentLevel;
    Primitive<std::int64_t> XpForNextLevel, XpSaveTimestamp;
    Primitive<int> Level;
    PrimitiveBuffered<std::int64_t> Gems;
    Primitive<PlayerSkin> Skin;
    Primitive<std::string> InfoMessage;
    Primitive<std::int64_t> AvatarTimestamp;
    Primitive<std::string> CountryCode;
    PlayerMount Mount;
    PlayerSeasonPassData SeasonPassData;

protected:
    void List(Members& members) override;

private:
    LastSeen _lastSeen;
};

class PlayersInfo : public Map<std::int64_t, PlayerInfo> {
public:
    std::shared_ptr<PlayerInfo> GetPlayer(std::int64_t id) const { return Find(id); }
};

// Comes with the profile that was asked for last.
class LatestViewedPlayerProfile : public Entity {
public:
    Primitive<int> InvitationExists;  // above 0: they are already invited to the player's guild

protected:
    void List(Members& members) override;
};

class OnlinePlayers : public Array<std::int64_t> {
public:
    bool IsOnline(std::int64_t playerId) const;
};

// The friends who play too: from player id to Facebook id.
class FacebookFriends : public Map<std::int64_t, std::string> {};

}  // namespace Velmora::Bridge
