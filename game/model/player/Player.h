#pragma once
#include "framework/net/mirror/Array.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSeasonPassData.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora::Bridge {

class Guilds;

// The player who is logged in.
class Player : public Entity {
public:
    // By how much the value has changed with the last update that carried it, or with the last Set.
    std::int64_t EnergyDiff() const;
    std::int64_t XpDiff() const;
    std::int64_t GemsDiff() const;
    int ShieldsDiff() const;
    int LevelDiff() const;

    // Whether there was a daily reload since DailyReloadTimestamp had that value.
    bool WasReloadedSince(std::int64_t previousReloadTimestamp) const {
        return DailyReloadTimestamp.Present() && previousReloadTimestamp < DailyReloadTimestamp.Value;
    }

    bool IsConnectedToAppleId() const;
    bool IsConnectedToGooglePlay() const;
    bool IsConnectedToFacebook() const;
    std::string PlatformString() const;  // Platform in binary digits

    bool AmIGuildMaster(const Guilds& guilds) const;
    bool AmIDeputy(const Guilds& guilds) const;

    PlayerGender Gender() const { return Skin.Value.GetGender(); }

    Primitive<std::int64_t> GuildId;  // 0 without a guild, absent while that is not known
    Primitive<std::int64_t> Id;
    Primitive<std::string> Name;
    PrimitiveBuffered<std::int64_t> Energy;
    PrimitiveBuffered<int> Shields;
    PrimitiveBuffered<std::int64_t> Xp;
    PrimitiveBuffered<std::int64_t> XpForCurrentLevel;  // where the level starts
    Primitive<std::int64_t> XpForNextLevel;
    Primitive<std::int64_t> XpSaveTimestamp;  // until then the experience is protected
    PrimitiveBuffered<int> Level;
    PrimitiveBuffered<std::int64_t> Gems;
    Primitive<PlayerSkin> Skin;
    Primitive<std::string> InfoMessage;
    PlayerSeasonPassData SeasonPassData;
    Primitive<int> Platform;  // a bit for each linked account
    Primitive<std::int64_t> EnergyLastRenewTimestamp;
    Primitive<std::int64_t> DailyReloadTimestamp;  // the next reset of daily rewards and offers
    Primitive<std::int64_t> AvatarTimestamp;       // the version of the uploaded picture
    Primitive<std::string> CountryCode;
    PlayerMount Mount;
    Primitive<float> CashLimitForTest;
    Array<std::int64_t> OpenedChestsForFree;
    Primitive<std::int64_t> KickedFromGuild;  // only a 0 that was sent means "never removed"
    Primitive<bool> DailyRewardTaken;         // absent while there is nothing to claim
    Primitive<std::uint8_t> LastClaimedDailyRewardDay;
    Primitive<std::uint64_t> FacebookRewardsTaken;  // a bit for each
    Primitive<bool> GameWasRated;
    // Above 0 while the energy of a skirmish waits: in a guild battle, a boss event, a tournament battle.
    Primitive<int> EnergySkirmishCanBeClaimed, BossEventEnergySkirmishCanBeClaimed,
        EnergyTournamentSkirmishCanBeClaimed;

    // Shown in place of Mount while the look editor previews it. Updates leave it alone.
    std::optional<PlayerMount> ForcedMount;

protected:
    void List(Members& members) override;
    void OnUpdate(Change change) override;
};

}  // namespace Velmora::Bridge
