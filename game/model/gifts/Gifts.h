#pragma once
#include "game/model/battle/TournamentBattles.h"
#include "game/model/gifts/Award.h"
#include "game/model/gifts/GiftDetails.h"
#include "game/model/gifts/GiftType.h"
#include "game/model/rewards/ItemConfig.h"

#include <functional>

namespace Velmora::Bridge {

// A present from a guild mate, the result of a battle, or the record of what a season or an event has earned.
class Gift : public Award {
public:
    enum class Group {
        None,
        Normal,
        Battle,
        XpLost,
        ShieldLost,
        XpProtect,
        Facebook,
        League,  // from here to TournamentFinished: not listed, each has a popup of its own
        SeasonRank,
        GTrophy,
        PTrophy,
        AClaimedBattle,
        AClaimedSPass,
        EBattle,
        TournamentPromotion,
        TournamentFinished,
        BattleTournament
    };
    friend constexpr std::string_view NamesOf(Group) {
        return "None Normal Battle XpLost ShieldLost XpProtect Facebook League SeasonRank GTrophy PTrophy "
               "AClaimedBattle AClaimedSPass EBattle TournamentPromotion TournamentFinished BattleTournament";
    }

    std::int64_t EndTimestamp() const override { return _expirationTs.Value - EndMarginSeconds; }
    Group GetGroup() const;  // its Layout, unless its Type tells of a loss or a protection
    bool IsVisible() const;
    TournamentBattleType BattleTournamentType() const;

    bool HasRewardToClaim() const override;
    bool HasAttackPoints() const;
    std::array<std::pair<GiftType, std::int64_t>, 3> Amounts() const;  // all three, also one that is nothing
    ItemConfigs GetRewardItems() const;  // the skins, then the amounts; a gift that gives nothing says so in the log
    // Null if either is absent, or if the type is nothing to receive.
    static std::shared_ptr<ItemConfig> GetFrom(const Primitive<GiftType>& type, const Primitive<std::int64_t>& amount);

    // Of a battle, with the player's guild on side 1. If it did not take part, the sides stay as they were sent.
    std::int64_t GetGuild1(std::optional<std::int64_t> myGuildId) const;
    std::int64_t GetGuild2(std::optional<std::int64_t> myGuildId) const;
    std::int64_t GetScore1(std::optional<std::int64_t> myGuildId) const;
    std::int64_t GetScore2(std::optional<std::int64_t> myGuildId) const;
    bool GetBattleResult(std::int64_t myGuildId) const;  // whether it won; a draw is no win

    Primitive<std::int64_t> SenderId;
    Primitive<Group> Layout;
    Primitive<GiftType> Type, Type2, Type3;
    Primitive<std::int64_t> Amount, Amount2, Amount3;
    Primitive<std::uint64_t> Skin1, Skin2;
    Primitive<std::int64_t> Skin1Amount, Skin2Amount;  // 1 if absent

    // Of a battle. Its champion has the highest attack score, its tank has crushed the most shields.
    GiftDetails Details;
    Plain<std::int64_t> GuildId1, GuildId2, Score1, Score2;
    Primitive<std::int64_t> PlayerGuild;  // for which the player fought then
    Primitive<int> SeasonDay;
    Primitive<std::int64_t> ChampionId, ChampionGuildId, ChampionScore, OwnChampionScore;
    Primitive<std::int64_t> TankId, TankGuildId, TankScore, OwnTankScore;

    // Of a league, a season, a boss event or a tournament.
    Primitive<std::int64_t> GuildId, StaticEventId, RewardTrophyId;
    Primitive<int> SeasonNumber, Rank, Stage, PlaceNo;
    Primitive<int> Promotion;  // above 0 if the guild goes on to the next stage

    std::function<void()> OnUse;  // of a gift that the client made: collecting runs this, and asks no server

protected:
    void List(Members& members) override;

private:
    bool IsSecondGuild(std::optional<std::int64_t> guildId) const;

    Primitive<std::int64_t> _expirationTs;
    Primitive<std::string> _battleTournamentType;
};

// Three lists, by group: the inbox, the results of battles, and the hidden gifts. A gift with the id 0 is in none.
class Gifts : public AwardsContainer<Gift> {
public:
    AwardList GetGifts() const { return Inbox(); }
    std::shared_ptr<Gift> GetNewestGift() const;                  // of the inbox
    AwardList GetNewGifts(std::int64_t lastSeenTimestamp) const;  // of the inbox
    int GetUnseenGiftsCount(std::int64_t lastSeenTimestamp) const;

    AwardList GetBattleGifts() const;

    AwardList GetAllHiddenGifts(Gift::Group group) const;
    std::shared_ptr<Gift> GetFirstHiddenGift(Gift::Group group) const;  // the newest

    void PreloadCache() const override;

private:
    mutable NotCopied<AwardList> _battleGifts, _hiddenGifts;  // made anew whenever the inbox is
};

}  // namespace Velmora::Bridge
