#pragma once
#include "game/model/battle/Battle.h"

namespace Velmora {

using BattleList = std::vector<std::shared_ptr<Bridge::Battle>>;

struct Skirmish {
    bool IsActive = false;
    std::shared_ptr<Bridge::Battle> ActiveBattle;  // the battle in question, unless it has ended or has no times
};

}  // namespace Velmora

namespace Velmora::Bridge {

// Every battle that the client knows, by id. A query that takes a guild and names no kind is about guild battles. The
// guild is 0 for a player without one; a boss event is everybody's.
class BattleLog : public Map<std::int64_t, Battle> {
public:
    std::shared_ptr<Battle> GetBattle(std::int64_t id) const { return Find(id); }  // or null
    BattleList GetAllBattles() const { return Values(); }
    std::shared_ptr<const FighterLog> GetAnyBattleFighter(std::int64_t playerId) const;  // or null

    BattleList GetBossEvents() const;
    BattleList GetFutureEvents(std::int64_t now) const;  // the next to start first

    // A battle is active until it ends, even before it has begun. The earliest start comes first.
    static BattleList GetActive(BattleList battles, std::int64_t myGuildId, std::int64_t now);
    BattleList GetActiveBattles(std::int64_t myGuildId, std::int64_t now) const;
    BattleList GetActiveTournamentBattles(std::int64_t myGuildId, std::int64_t now) const;
    BattleList GetActiveBossEvents(std::int64_t now) const;

    // All others. The latest end comes first.
    static BattleList GetFinished(BattleList battles, std::int64_t myGuildId, std::int64_t now, bool onlyLast);
    BattleList GetFinishedBattles(std::int64_t myGuildId, std::int64_t now, bool onlyLast) const;
    BattleList GetFinishedTournamentBattles(std::int64_t myGuildId, std::int64_t now, bool onlyLast) const;
    BattleList GetFinishedBossEvents(std::int64_t now) const;

    // The ids of the active ones, then that of the one that ended last.
    std::vector<std::int64_t> GetBattlesOrder(std::int64_t myGuildId, std::int64_t now) const;
    std::vector<std::int64_t> GetTournamentBattlesOrder(std::int64_t myGuildId, std::int64_t now) const;
    // Only active ones. Attack points go to guild and tournament battles alike.
    std::vector<std::int64_t> GetBossEventsOrder(std::int64_t now) const;
    std::vector<std::int64_t> GetBattlesOrderToUseAttackPoints(std::int64_t myGuildId, std::int64_t now) const;

    std::int64_t GetCurrentBattle(std::int64_t myGuildId, std::int64_t now) const;  // may have ended; 0 for none
    std::int64_t GetCurrentTournamentBattle(std::int64_t myGuildId, std::int64_t now) const;  // active; 0 for none
    std::optional<std::int64_t> GetCurrentBossEvent(std::int64_t now) const;

    // Of the given battle, which may be null, or of the current one of a kind.
    static Skirmish IsSkirmishActive(const std::shared_ptr<Battle>& battle, std::int64_t now);
    Skirmish IsSkirmishActive(std::int64_t guildId, std::int64_t now) const;
    Skirmish IsTournamentSkirmishActive(std::int64_t guildId, std::int64_t now) const;
    Skirmish IsBossEventSkirmishActive(std::int64_t now) const;

    // Whom a chat tab talks to. Running battles go first, then those that ended within the last hour, the latest first,
    // then those to come. Tab 0, the own guild's, gives 0.
    std::optional<std::int64_t> GetGuildIdForChatTab(std::int64_t playerGuildId, int tab, std::int64_t now) const;
    std::optional<std::int64_t> GetTournamentGuildIdForChatTab(std::int64_t playerGuildId, std::int64_t now) const;
    std::optional<std::int64_t> GetEventIdForChatTab(std::int64_t now) const;

    // The next fighters that a line is sent replace all that it has. False takes that back.
    void MarkAllBattleFightersDirty(bool areDirty = true);

private:
    BattleList OfType(BattleType type) const;
    BattleList GetChatting(BattleType type, std::int64_t myGuildId, std::int64_t now) const;
    std::vector<std::int64_t> GetOrder(BattleType type, std::int64_t myGuildId, std::int64_t now) const;
};

}  // namespace Velmora::Bridge
