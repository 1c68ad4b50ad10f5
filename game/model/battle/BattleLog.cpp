/*
 * Answers questions about the known battles by filtering and sorting them anew on each call; the
 * caller passes the time, in seconds. Most queries start from OfType, go through GetActive or
 * GetFinished, and are then cut down to ids or to the first entry. The order, current battle,
 * skirmish and chat queries build on one another in that way, so a change to either filter or its
 * sorting reaches nearly all of them. The lists hold shared pointers to the log's own battles, not
 * copies.
 */
#include "game/model/battle/BattleLog.h"

#include <algorithm>

namespace Velmora::Bridge {
namespace {

constexpr std::int64_t HourInSeconds = 3600;

std::int64_t StartOf(const std::shared_ptr<Battle>& battle) { return battle->Actions().GetStartTimestamp(); }
std::int64_t EndOf(const std::shared_ptr<Battle>& battle) { return battle->Actions().GetEndTimestamp(); }

std::vector<std::int64_t> IdsOf(const BattleList& battles) {
    std::vector<std::int64_t> ids;
    for (const auto& battle : battles) ids.push_back(battle->Id);
    return ids;
}

std::optional<std::int64_t> FirstOf(const std::vector<std::int64_t>& ids) {
    return ids.empty() ? std::nullopt : std::optional(ids.front());
}

BattleList Join(BattleList first, const BattleList& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

std::int64_t OpponentOf(std::int64_t guildId, const Battle& battle) {
    return battle.Actions().GetGuild2(guildId, /*swap=*/true);
}

}  // namespace

BattleList BattleLog::OfType(BattleType type) const {
    return FindAll([&](const Battle& battle) { return battle.Type() == type; });
}

std::shared_ptr<const FighterLog> BattleLog::GetAnyBattleFighter(std::int64_t playerId) const {
    // The first battle in the map's order that has the player settles it; later ones are not
    // searched.
    for (const auto& [id, battle] : *this)
        if (auto fighter = battle->Actions().GetFighterAtRandomLine(playerId)) return fighter;
    return nullptr;
}

BattleList BattleLog::GetBossEvents() const { return OfType(BattleType::BossEvent); }

BattleList BattleLog::GetFutureEvents(std::int64_t now) const {
    BattleList events = GetBossEvents();
    // An event that starts exactly now is no longer to come. At 100, starts of 90, 100, 130 and
    // 120 leave 120 and 130, in that order.
    std::erase_if(events, [&](const auto& event) { return StartOf(event) <= now; });
    std::ranges::stable_sort(events, {}, StartOf);
    return events;
}

// The list is taken by value, so that filtering it does not touch the caller's. Battles with the
// same start keep the order they came in.
BattleList BattleLog::GetActive(BattleList battles, std::int64_t myGuildId, std::int64_t now) {
    std::erase_if(battles, [&](const auto& battle) {
        return !battle->Actions().IsMyBattle(myGuildId) || battle->Actions().HasEnded(now);
    });
    std::ranges::stable_sort(battles, {}, StartOf);
    return battles;
}

BattleList BattleLog::GetActiveBattles(std::int64_t myGuildId, std::int64_t now) const {
    return GetActive(OfType(BattleType::Battle), myGuildId, now);
}

BattleList BattleLog::GetActiveTournamentBattles(std::int64_t myGuildId, std::int64_t now) const {
    return GetActive(OfType(BattleType::Tournament), myGuildId, now);
}

// The filter still asks IsMyBattle, so a boss event has to accept guild 0 or the list would be
// empty.
BattleList BattleLog::GetActiveBossEvents(std::int64_t now) const { return GetActive(GetBossEvents(), 0, now); }

BattleList BattleLog::GetFinished(BattleList battles, std::int64_t myGuildId, std::int64_t now, bool onlyLast) {
    std::erase_if(battles, [&](const auto& battle) {
        return !battle->Actions().IsMyBattle(myGuildId) || !battle->Actions().HasEnded(now);
    });
    std::ranges::stable_sort(battles, std::greater{}, EndOf);
    // The cut must follow the sort: ends at 50, 80 and 60 become 80, 60, 50, and 80 remains. The
    // check for an empty list matters because resizing that to 1 would add a null battle.
    if (onlyLast && !battles.empty()) battles.resize(1);
    return battles;
}

BattleList BattleLog::GetFinishedBattles(std::int64_t myGuildId, std::int64_t now, bool onlyLast) const {
    return GetFinished(OfType(BattleType::Battle), myGuildId, now, onlyLast);
}

BattleList BattleLog::GetFinishedTournamentBattles(std::int64_t myGuildId, std::int64_t now, bool onlyLast) const {
    return GetFinished(OfType(BattleType::Tournament), myGuildId, now, onlyLast);
}

BattleList BattleLog::GetFinishedBossEvents(std::int64_t now) const {
    return GetFinished(GetBossEvents(), 0, now, /*onlyLast=*/false);
}

std::vector<std::int64_t> BattleLog::GetOrder(BattleType type, std::int64_t myGuildId, std::int64_t now) const {
    if (myGuildId == 0) return {};
    const BattleList battles = OfType(type);
    // Both filters test the same list against the same time, so no battle can be in both parts.
    // Active battles that start at 20 and 10 and finished ones that ended at 5 and 8 give the ids
    // for start 10, start 20 and end 8.
    return IdsOf(Join(GetActive(battles, myGuildId, now), GetFinished(battles, myGuildId, now, /*onlyLast=*/true)));
}

std::vector<std::int64_t> BattleLog::GetBattlesOrder(std::int64_t myGuildId, std::int64_t now) const {
    return GetOrder(BattleType::Battle, myGuildId, now);
}

std::vector<std::int64_t> BattleLog::GetTournamentBattlesOrder(std::int64_t myGuildId, std::int64_t now) const {
    return GetOrder(BattleType::Tournament, myGuildId, now);
}

std::vector<std::int64_t> BattleLog::GetBossEventsOrder(std::int64_t now) const {
    return IdsOf(GetActiveBossEvents(now));
}

std::vector<std::int64_t> BattleLog::GetBattlesOrderToUseAttackPoints(std::int64_t myGuildId, std::int64_t now) const {
    if (myGuildId == 0) return {};
    // The two kinds are joined before sorting, which mixes them by start time. Joining two sorted
    // lists would put every tournament battle after the guild battles.
    return IdsOf(GetActive(Join(OfType(BattleType::Battle), OfType(BattleType::Tournament)), myGuildId, now));
}

std::int64_t BattleLog::GetCurrentBattle(std::int64_t myGuildId, std::int64_t now) const {
    // The order ends with the last finished battle, which is therefore the answer when none is
    // active.
    return FirstOf(GetBattlesOrder(myGuildId, now)).value_or(0);
}

std::int64_t BattleLog::GetCurrentTournamentBattle(std::int64_t myGuildId, std::int64_t now) const {
    // Takes the active list instead of the order, so that a finished tournament battle is not
    // returned.
    return FirstOf(IdsOf(GetActiveTournamentBattles(myGuildId, now))).value_or(0);
}

std::optional<std::int64_t> BattleLog::GetCurrentBossEvent(std::int64_t now) const {
    return FirstOf(GetBossEventsOrder(now));
}

Skirmish BattleLog::IsSkirmishActive(const std::shared_ptr<Battle>& battle, std::int64_t now) {
    if (!battle) return {};
    const std::int64_t start = battle->Actions().GetStartSkirmishTimestamp();
    // A battle that is over or lacks either time gives an empty result, without the battle itself.
    if (battle->Actions().HasEnded(now) || start <= 0 || EndOf(battle) <= 0) return {};
    // With a start of 100, the skirmish is inactive at 100 and active at 101. The battle is
    // returned in both cases, so callers have to check the flag and not just the pointer.
    return {start < now, battle};
}

Skirmish BattleLog::IsSkirmishActive(std::int64_t guildId, std::int64_t now) const {
    // The current battle may have ended already; the check for that in the overload turns it into
    // an empty result.
    return IsSkirmishActive(GetBattle(GetCurrentBattle(guildId, now)), now);
}

Skirmish BattleLog::IsTournamentSkirmishActive(std::int64_t guildId, std::int64_t now) const {
    return IsSkirmishActive(GetBattle(GetCurrentTournamentBattle(guildId, now)), now);
}

Skirmish BattleLog::IsBossEventSkirmishActive(std::int64_t now) const {
    const auto id = GetCurrentBossEvent(now);
    return IsSkirmishActive(id ? GetBattle(*id) : nullptr, now);
}

BattleList BattleLog::GetChatting(BattleType type, std::int64_t myGuildId, std::int64_t now) const {
    // The order of these names is the order of the groups, as the pairs below compare the group
    // first and the time second.
    enum { Running, Ended, ToCome };
    const auto rank = [now](const auto& battle) {
        // The negated end puts the latest first in an ascending sort: ends at 7000 and 9000 become
        // -7000 and -9000, so 9000 leads.
        if (battle->Actions().HasEnded(now)) return std::pair(Ended, -EndOf(battle));
        return std::pair(battle->Actions().HasBegun(now) ? Running : ToCome, StartOf(battle));
    };
    // Asking for the battles active an hour ago keeps those that ended since. At 10000 the limit
    // is 6400: an end at 7000 stays, one at 6000 goes. The ranking above still uses the real time.
    BattleList battles = GetActive(OfType(type), myGuildId, now - HourInSeconds);
    std::ranges::stable_sort(battles, {}, rank);
    return battles;
}

std::optional<std::int64_t> BattleLog::GetGuildIdForChatTab(std::int64_t playerGuildId, int tab,
                                                            std::int64_t now) const {
    if (tab == 0) return 0;
    std::vector<std::int64_t> opponents;  // two battles against one guild have one chat
    for (const auto& battle : GetChatting(BattleType::Battle, playerGuildId, now))
        if (const std::int64_t opponent = OpponentOf(playerGuildId, *battle);
            std::ranges::count(opponents, opponent) == 0)
            opponents.push_back(opponent);
    // Tab 0 has been dealt with, so what passes here is at least 1 and the index below stays in
    // range.
    if (tab < 0 || tab > std::ssize(opponents)) return std::nullopt;
    return opponents[tab - 1];
}

std::optional<std::int64_t> BattleLog::GetTournamentGuildIdForChatTab(std::int64_t playerGuildId,
                                                                      std::int64_t now) const {
    const BattleList battles = GetChatting(BattleType::Tournament, playerGuildId, now);
    if (battles.empty()) return std::nullopt;
    return OpponentOf(playerGuildId, *battles.front());
}

std::optional<std::int64_t> BattleLog::GetEventIdForChatTab(std::int64_t now) const {
    return FirstOf(IdsOf(GetChatting(BattleType::BossEvent, 0, now)));
}

void BattleLog::MarkAllBattleFightersDirty(bool areDirty) {
    // Only sets the flag on the lines known now; no fighter is removed here.
    for (const auto& [id, battle] : *this)
        for (const auto& [index, line] : battle->Lines) line->ClearWhenKeysAreDifferentOnce = areDirty;
}

}  // namespace Velmora::Bridge
