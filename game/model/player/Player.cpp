#include "game/model/player/Player.h"

#include "framework/core/utils/BitwiseUtils.h"
#include "game/model/guild/Guilds.h"

#include <bit>

namespace Velmora::Bridge {
namespace {

enum PlatformBit { AppleId, GooglePlay, Facebook };

// A cleared leaf still knows its previous value.
template <class T>
T DiffOf(const PrimitiveBuffered<T>& leaf) {
    return leaf.Present() ? leaf.Value - leaf.Previous : 0;
}

}  // namespace

void Player::List(Members& members) {
    members("guild", GuildId)("id", Id)("name", Name)("en", Energy)("sh", Shields);
    members("xp", Xp)("xp0", XpForCurrentLevel)("xp1", XpForNextLevel)("xpsafe", XpSaveTimestamp)("lvl", Level);
    members("gems", Gems)("skin", Skin)("inf", InfoMessage)("spass", SeasonPassData)("platform", Platform);
    members("en_ts", EnergyLastRenewTimestamp)("nj_ts", DailyReloadTimestamp)("av", AvatarTimestamp);
    members("cc", CountryCode)("horse", Mount)("plim", CashLimitForTest)("fch", OpenedChestsForFree);
    members("en_skir", EnergySkirmishCanBeClaimed)("kicked_from_guild", KickedFromGuild);
    members("dailyreward_tkn", DailyRewardTaken)("last_claimed_rew_day", LastClaimedDailyRewardDay);
    members("fbreward_tkn", FacebookRewardsTaken)("rate_tkn", GameWasRated);
    members("en_be", BossEventEnergySkirmishCanBeClaimed)("en_tour", EnergyTournamentSkirmishCanBeClaimed);
}

void Player::OnUpdate(Change) {
    if (!Present()) ForcedMount.reset();
}

std::int64_t Player::EnergyDiff() const { return DiffOf(Energy); }
std::int64_t Player::XpDiff() const { return DiffOf(Xp); }
std::int64_t Player::GemsDiff() const { return DiffOf(Gems); }
int Player::ShieldsDiff() const { return DiffOf(Shields); }
int Player::LevelDiff() const { return DiffOf(Level); }

bool Player::IsConnectedToAppleId() const { return BitwiseUtils::GetBit(Platform.Value, AppleId); }
bool Player::IsConnectedToGooglePlay() const { return BitwiseUtils::GetBit(Platform.Value, GooglePlay); }
bool Player::IsConnectedToFacebook() const { return BitwiseUtils::GetBit(Platform.Value, Facebook); }

std::string Player::PlatformString() const {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), static_cast<std::uint32_t>(Platform.Value), 2).ptr};
}

bool Player::AmIGuildMaster(const Guilds& guilds) const {
    const auto guild = guilds.GetGuild(GuildId.Value);
    const auto master = guild ? guild->Members.GetGuildMaster() : nullptr;
    return master && master->Id == Id.Value;
}

bool Player::AmIDeputy(const Guilds& guilds) const {
    const auto guild = guilds.GetGuild(GuildId.Value);
    const auto me = guild && Id.Present() ? guild->Members.GetMember(Id.Value) : nullptr;
    return me && me->Deputy.Value;
}

PlayerMount::PlayerMount(std::uint64_t id, std::int64_t expiredTime) {
    Id.Set(id);
    ExpiredTime.Set(expiredTime);
    Finish(NumberWhenSet(), Change::ByClient);
}

void PlayerMount::List(Members& members) { members("id", Id)("ts", ExpiredTime); }

void PlayerSeasonPassData::List(Members& members) {
    members("pts", Points)("ptsrank", PointsRank)("tkn_n", TakenNormal)("tkn_p", TakenPremium)("ex", ExpireTs);
}

bool PlayerSeasonPassData::IsTaken(int no, bool premium) const {
    return BitwiseUtils::GetBit((premium ? TakenPremium : TakenNormal).Value, no % 32 - 1);
}

int PlayerSeasonPassData::GetMaxTakenNo(bool premium) const {
    return static_cast<int>(std::bit_width(static_cast<std::uint32_t>((premium ? TakenPremium : TakenNormal).Value)));
}

void PlayerSeasonPassData::SetAsTaken(int no, bool premium) {
    if (no <= 0) return;
    Primitive<int>& taken = premium ? TakenPremium : TakenNormal;
    taken.Set(BitwiseUtils::SetBit(taken.Value, no - 1, true));
}

}  // namespace Velmora::Bridge
