// The rules of each kind of battle: what its members mean in time and score. Times are Unix seconds. Wherever a guild
// is given and fights in the battle, its side comes first in the answer.
#pragma once
#include "game/model/battle/Fighters.h"

#include <unordered_map>

namespace Velmora {

struct LineTimestamps {
    std::int64_t Start = 0, End = 0;
    bool operator==(const LineTimestamps&) const = default;
};

struct LineScore {
    std::int64_t Team1 = 0, Team2 = 0;
    bool operator==(const LineScore&) const = default;
};

struct BattleResult {
    int Team1 = 0, Team2 = 0;
    bool operator==(const BattleResult&) const = default;
};

struct Teams {
    FighterList Team1, Team2;
};

struct TeamsWithCounts : Teams {
    int AddTeam1 = 0, AddTeam2 = 0;  // the guests on the line, who are left out of the lists
};

struct PlayerScore {
    std::int64_t Champion = 0, Shields = 0;
    bool operator==(const PlayerScore&) const = default;
};

struct BestScore {
    std::int64_t PlayerId = 0, Score = 0;  // player 0 while nobody has scored
    bool operator==(const BestScore&) const = default;
};

}  // namespace Velmora

namespace Velmora::Bridge {

class Battle;

class BattleActionsBase {
public:
    explicit BattleActionsBase(const Bridge::Battle& battle) : Battle(battle) {}
    virtual ~BattleActionsBase() = default;

    virtual std::int64_t GetStartTimestamp() const = 0;
    virtual std::int64_t GetStartSkirmishTimestamp() const = 0;
    virtual std::int64_t GetEndTimestamp() const = 0;
    bool HasBegun(std::int64_t now) const { return now >= GetStartTimestamp(); }
    bool HasEnded(std::int64_t now) const { return now >= GetEndTimestamp(); }
    virtual LineTimestamps GetLineTimestamps(int lineIndex) const = 0;
    virtual bool IsLineFinished(int lineIndex, std::int64_t now) const = 0;  // the server says so, or its time is up
    virtual bool IsSkirmishModeActive(int lineIndex, std::int64_t now) const = 0;

    virtual bool IsMyBattle(std::optional<std::int64_t> myGuildId) const = 0;
    // With `swap` the own guild always comes first, so that GetGuild2 names the opponent.
    virtual std::int64_t GetGuild1(std::optional<std::int64_t> myGuildId, bool swap) const = 0;
    virtual std::int64_t GetGuild2(std::optional<std::int64_t> myGuildId, bool swap) const = 0;

    virtual LineScore GetLineScore(std::optional<std::int64_t> myGuildId, int lineIndex) const = 0;
    // In the order of arrival. Nothing if the line has not been sent; empty teams if nobody is there yet.
    virtual std::optional<Teams> GetTeams(std::optional<std::int64_t> myGuildId, int lineIndex) const;
    Teams GetLineFighters(std::optional<std::int64_t> myGuildId, int lineIndex) const;  // as SortFighters orders them
    TeamsWithCounts GetLineFightersWithCounts(std::optional<std::int64_t> myGuildId, int lineIndex) const;  // by score
    // The player's place in their team, from 1, as if they had `delayedScore` less. 0 if they are not on the line.
    int GetPlace(std::optional<std::int64_t> myGuildId, int lineIndex, std::int64_t playerId,
                 std::int64_t delayedScore) const;

    const BattleLines& GetAllLines() const;
    std::shared_ptr<const FighterLog> GetFighterAtLine(std::int64_t fighterId, int lineIndex) const;  // or null
    // As on the first line that has the fighter; or null.
    std::shared_ptr<const FighterLog> GetFighterAtRandomLine(std::int64_t id) const;

    const Bridge::Battle& Battle;
};

// Two guilds fight on lines that end one after the other, at equal intervals. Each line is open from the battle's start
// until its own end.
class GuildBattleActions : public BattleActionsBase {
public:
    using BattleActionsBase::BattleActionsBase;

    std::int64_t GetStartTimestamp() const override;
    std::int64_t GetStartSkirmishTimestamp() const override { return GetStartTimestamp(); }
    std::int64_t GetEndTimestamp() const override;
    LineTimestamps GetLineTimestamps(int lineIndex) const override;  // its end is the next one's start
    bool IsLineFinished(int lineIndex, std::int64_t now) const override;
    bool IsSkirmishModeActive(int lineIndex, std::int64_t now) const override;
    bool IsMyBattle(std::optional<std::int64_t> myGuildId) const override;
    std::int64_t GetGuild1(std::optional<std::int64_t> myGuildId, bool swap) const override;
    std::int64_t GetGuild2(std::optional<std::int64_t> myGuildId, bool swap) const override;
    LineScore GetLineScore(std::optional<std::int64_t> myGuildId, int lineIndex) const override;

    int GetLinesCount() const;
    // These three know only the lines that have been sent.
    int GetDetailedLinesCount() const;
    std::vector<int> GetLinesOrder() const;  // their indices, highest first
    std::optional<std::int64_t> TryGetNextLineEndTimestamp(std::int64_t now) const;
    int LineOwnerIndex(std::int64_t playerId) const;  // -1 if they own none, but 0 while no lines have been sent
    BattleResult GetResult(std::optional<std::int64_t> myGuildId) const;
    std::int64_t GetSkirmishModeTimestampForLine(int lineIndex) const { return GetLineTimestamps(lineIndex).Start; }
    std::int64_t GetSkirmishModeTimestampForBattle() const { return GetStartTimestamp(); }

    // Over all lines. The sums are made by the first of these calls.
    void PreloadScore() const;
    PlayerScore GetMyScore(std::int64_t playerId) const;
    BestScore GetBestChampionScore() const;  // the highest score; among equals, the first one in the lines
    BestScore GetBestTankScore() const;      // the most shields crushed; among equals, the first to get there

private:
    struct CachedTankScore {
        std::int64_t Score = 0, Timestamp = 0;  // of the latest crush
    };
    struct CachedScore {
        std::int64_t PlayerId = 0, Champion = 0;
        CachedTankScore Tank = {};
    };

    mutable std::vector<CachedScore> _scores;                              // in the order the players were met
    mutable std::unordered_map<std::int64_t, std::size_t> _placeInScores;  // by player id
    mutable bool _areScoresLoaded = false;
};

class TournamentActions final : public GuildBattleActions {
public:
    using GuildBattleActions::GuildBattleActions;
};

// Everybody fights on one side and one line, against the boss, who counts as guild -1.
class BossEventActions final : public BattleActionsBase {
public:
    using BattleActionsBase::BattleActionsBase;

    std::int64_t GetStartTimestamp() const override;
    std::int64_t GetStartSkirmishTimestamp() const override;  // half an hour before the end
    std::int64_t GetEndTimestamp() const override;
    LineTimestamps GetLineTimestamps(int) const override { return {GetStartTimestamp(), GetEndTimestamp()}; }
    bool IsLineFinished(int, std::int64_t now) const override { return HasEnded(now); }
    bool IsSkirmishModeActive(int lineIndex, std::int64_t now) const override;
    bool IsMyBattle(std::optional<std::int64_t>) const override { return true; }
    std::int64_t GetGuild1(std::optional<std::int64_t> myGuildId, bool) const override {
        return myGuildId.value_or(-1);
    }
    std::int64_t GetGuild2(std::optional<std::int64_t>, bool) const override { return -1; }
    LineScore GetLineScore(std::optional<std::int64_t> myGuildId, int lineIndex) const override;
    std::optional<Teams> GetTeams(std::optional<std::int64_t> myGuildId, int lineIndex) const override;

    FighterList GetFighters(std::int64_t playerId, std::int64_t delayedScore) const;  // as SortFighters orders them
};

}  // namespace Velmora::Bridge
