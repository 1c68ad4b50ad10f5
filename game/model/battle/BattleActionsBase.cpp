/*
 * Works out teams, places, times and scores from a battle's raw members. The base class gathers
 * fighters through the virtual GetTeams, so its lists and places follow the split of each kind:
 * two sides by team number, or a single side in a boss event. In guild and tournament battles the
 * times of a line follow from the battle's start, the line duration and the index. Their sums per
 * player are cached in the object and hold only for the content they were made from, which is why
 * Battle drops the object on a change.
 */
#include "game/model/battle/BattleActionsBase.h"

#include "framework/core/Services.h"
#include "framework/core/utils/Collections.h"
#include "game/model/battle/Battle.h"

namespace Velmora::Bridge {
namespace {

constexpr std::int64_t BossSkirmishSeconds = 1800;

std::int64_t SumScores(const FighterList& team) {
    std::int64_t sum = 0;
    for (const auto& fighter : team) sum += fighter->Score.Value;
    return sum;
}

LineScore SumScores(const std::optional<Teams>& teams) {
    return teams ? LineScore{SumScores(teams->Team1), SumScores(teams->Team2)} : LineScore{};
}

// Returns how many guests it took out.
int RankWithoutGuests(FighterList& team) {
    // Only a LineOwner that was sent as 0 marks a guest. A fighter whose LineOwner is not known
    // counts as 1 and stays in.
    const auto guests = std::erase_if(team, [](const auto& fighter) { return fighter->LineOwner.ValueOr(1) == 0; });
    // The sort is stable, so equal scores keep their order of arrival: A 50, B 80, C 50 becomes B,
    // A, C.
    std::ranges::stable_sort(team, std::greater{}, [](const auto& fighter) { return fighter->Score.Value; });
    return static_cast<int>(guests);
}

// For anything with a Team1 and a Team2, given in the battle's own order.
template <class Sides>
Sides OwnSideFirst(Sides sides, const Battle& battle, std::optional<std::int64_t> myGuildId) {
    // An empty guild id equals no number, so without a guild, or with one that is not in this
    // battle, the battle's own order stays. The swap works on a copy and leaves the battle as it
    // is.
    if (myGuildId == battle.Guild2Id.Value) std::swap(sides.Team1, sides.Team2);
    return sides;
}

}  // namespace

// ---- All kinds

std::optional<Teams> BattleActionsBase::GetTeams(std::optional<std::int64_t> myGuildId, int lineIndex) const {
    const auto line = Battle.Lines.Find(lineIndex);
    if (!line) return std::nullopt;
    Teams teams;
    // Team number 1 goes to the first side and any other number, an unset one included, to the
    // second.
    for (const auto& [id, fighter] : *line) (fighter->Team.Value == 1 ? teams.Team1 : teams.Team2).push_back(fighter);
    return OwnSideFirst(std::move(teams), Battle, myGuildId);
}

Teams BattleActionsBase::GetLineFighters(std::optional<std::int64_t> myGuildId, int lineIndex) const {
    Teams teams = GetTeams(myGuildId, lineIndex).value_or(Teams{});
    SortFighters(teams.Team1);
    SortFighters(teams.Team2);
    return teams;
}

TeamsWithCounts BattleActionsBase::GetLineFightersWithCounts(std::optional<std::int64_t> myGuildId,
                                                             int lineIndex) const {
    TeamsWithCounts teams{GetTeams(myGuildId, lineIndex).value_or(Teams{})};
    // The guests have to be counted while they are taken out, since the lists no longer show them
    // afterwards.
    teams.AddTeam1 = RankWithoutGuests(teams.Team1);
    teams.AddTeam2 = RankWithoutGuests(teams.Team2);
    return teams;
}

int BattleActionsBase::GetPlace(std::optional<std::int64_t> myGuildId, int lineIndex, std::int64_t playerId,
                                std::int64_t delayedScore) const {
    Teams teams = GetTeams(myGuildId, lineIndex).value_or(Teams{});
    for (FighterList* team : {&teams.Team1, &teams.Team2}) {
        // The sort gets the player and the delayed score, so the place can differ from the one in
        // GetLineFighters, which sorts without them.
        SortFighters(*team, playerId, delayedScore);
        const int index = IndexOf(*team, [&](const auto& fighter) { return fighter->Id.Value == playerId; });
        // The index counts from 0 and the place from 1, which leaves 0 free to mean that the
        // player is in neither team.
        if (index >= 0) return index + 1;
    }
    return 0;
}

const BattleLines& BattleActionsBase::GetAllLines() const { return Battle.Lines; }

std::shared_ptr<const FighterLog> BattleActionsBase::GetFighterAtLine(std::int64_t fighterId, int lineIndex) const {
    const auto line = Battle.Lines.Find(lineIndex);
    return line ? line->Find(fighterId) : nullptr;
}

std::shared_ptr<const FighterLog> BattleActionsBase::GetFighterAtRandomLine(std::int64_t id) const {
    // Nothing is drawn at random: the lines are tried in the order in which they are stored, and
    // the first hit ends the search.
    for (const auto& [index, line] : Battle.Lines)
        if (auto fighter = line->Find(id)) return fighter;
    return nullptr;
}

// ---- Guild and tournament battles

int GuildBattleActions::GetDetailedLinesCount() const { return static_cast<int>(Battle.Lines.Size()); }

// The server's count may run ahead of the lines it has sent, and it reads as 0 before it arrives.
// The larger number covers both cases.
int GuildBattleActions::GetLinesCount() const { return std::max(GetDetailedLinesCount(), Battle.LinesCount.Value); }

std::vector<int> GuildBattleActions::GetLinesOrder() const {
    std::vector<int> indices;
    for (const auto& [index, line] : Battle.Lines) indices.push_back(index);
    std::ranges::sort(indices, std::greater{});
    return indices;
}

LineTimestamps GuildBattleActions::GetLineTimestamps(int lineIndex) const {
    const std::int64_t duration = Battle.LineDurationSec.Value;
    const std::int64_t start = GetStartTimestamp() + lineIndex * duration;
    return {start, start + duration};
}

std::int64_t GuildBattleActions::GetStartTimestamp() const { return Battle.LiveTimestamp.Value; }

std::int64_t GuildBattleActions::GetEndTimestamp() const { return GetLineTimestamps(GetLinesCount() - 1).End; }

std::optional<std::int64_t> GuildBattleActions::TryGetNextLineEndTimestamp(std::int64_t now) const {
    std::optional<std::int64_t> next;
    // An end equal to `now` is already past. With ends at 1600, 2200 and 2800, a `now` of 1600
    // gives 2200, and 2800 gives nothing. Only the clock counts here, not FinishedLinesCount.
    for (const auto& [index, line] : Battle.Lines)
        if (const std::int64_t end = GetLineTimestamps(index).End; end > now) next = std::min(end, next.value_or(end));
    return next;
}

bool GuildBattleActions::IsLineFinished(int lineIndex, std::int64_t now) const {
    if (Battle.FinishedLinesCount.Present() && lineIndex < Battle.FinishedLinesCount.Value) return true;
    return now >= GetLineTimestamps(lineIndex).End;
}

bool GuildBattleActions::IsSkirmishModeActive(int lineIndex, std::int64_t now) const {
    // The line's own start plays no part, so all unfinished lines are active at once from the
    // battle's start.
    return !IsLineFinished(lineIndex, now) && HasBegun(now);
}

bool GuildBattleActions::IsMyBattle(std::optional<std::int64_t> myGuildId) const {
    // A player without a guild gets false, even while the battle's guild ids are unset and read as
    // 0.
    return myGuildId == Battle.Guild1Id.Value || myGuildId == Battle.Guild2Id.Value;
}

std::int64_t GuildBattleActions::GetGuild1(std::optional<std::int64_t> myGuildId, bool swap) const {
    // With guilds 7 and 9 and an own guild of 9, a swap gives 9 here and 7 from GetGuild2.
    // GetGuild2 has to test the same condition, or both could name the same guild.
    return swap && myGuildId == Battle.Guild2Id.Value ? Battle.Guild2Id.Value : Battle.Guild1Id.Value;
}

std::int64_t GuildBattleActions::GetGuild2(std::optional<std::int64_t> myGuildId, bool swap) const {
    return swap && myGuildId == Battle.Guild2Id.Value ? Battle.Guild1Id.Value : Battle.Guild2Id.Value;
}

BattleResult GuildBattleActions::GetResult(std::optional<std::int64_t> myGuildId) const {
    return OwnSideFirst(BattleResult{Battle.TotalScore1.Value, Battle.TotalScore2.Value}, Battle, myGuildId);
}

LineScore GuildBattleActions::GetLineScore(std::optional<std::int64_t> myGuildId, int lineIndex) const {
    const bool hasSums = Battle.FinishedLinesCount.Value == std::int64_t{lineIndex} + 1 && Battle.ScoreSum1.Present() &&
                         Battle.ScoreSum2.Present();
    // The sums come in the battle's order and need OwnSideFirst, but GetTeams has already put the
    // own side first. Swapping its result again would undo that.
    const LineScore score =
        hasSums ? OwnSideFirst(LineScore{Battle.ScoreSum1.Value, Battle.ScoreSum2.Value}, Battle, myGuildId)
                : SumScores(GetTeams(myGuildId, lineIndex));
    // The score can also be asked for before the services exist; then only the log entry is left
    // out.
    if (Services::Initialized()) {
        const std::string line = std::to_string(lineIndex);
        const std::string team1 = std::to_string(score.Team1), team2 = std::to_string(score.Team2);
        Services::Log().Info(hasSums
                                 ? "line " + line + " from ScoreSum - scoreTeam1: " + team1 + ", scoreTeam2:" + team2
                                 : "line " + line + " - scoreTeam1: " + team1 + ", scoreTeam2: " + team2);
    }
    return score;
}

int GuildBattleActions::LineOwnerIndex(std::int64_t playerId) const {
    if (!Battle.Lines.Present()) return 0;
    // Being on a line is not enough. The search goes on past lines where the player fights without
    // owning them.
    for (const auto& [index, line] : Battle.Lines)
        if (const auto fighter = line->Find(playerId); fighter && fighter->LineOwner.Value == 1) return index;
    return -1;
}

void GuildBattleActions::PreloadScore() const {
    // The flag is raised by the same step that tests it, so later calls return at once. Nothing
    // lowers it again: fresh sums need a fresh rules object.
    if (std::exchange(_areScoresLoaded, true)) return;
    for (const auto& [index, line] : Battle.Lines) {
        for (const auto& [id, fighter] : *line) {
            // Made-up players compete only in a training battle.
            if (Battle.Id > 0 && fighter->Id.Present() && id <= 0) continue;
            // The size is read before the push, so it is the index that the new entry gets. An
            // index stays valid when the vector grows, which a pointer to the entry would not.
            const auto [place, isNew] = _placeInScores.try_emplace(id, _scores.size());
            if (isNew) _scores.push_back({.PlayerId = id});
            CachedScore& score = _scores[place->second];
            // A player with 300 on one line and 500 on another ends up with 800. Shields add up
            // the same way, while the timestamp is the latest of all their lines.
            score.Champion += fighter->Score.Value;
            score.Tank.Score += fighter->ShieldsCrushed.Value;
            score.Tank.Timestamp = std::max(score.Tank.Timestamp, fighter->ShieldCrushedTimestamp.Value);
        }
    }
}

PlayerScore GuildBattleActions::GetMyScore(std::int64_t playerId) const {
    PreloadScore();
    const auto place = _placeInScores.find(playerId);
    // A player who is on no line, or was passed over above, gets zeros.
    if (place == _placeInScores.end()) return {};
    const CachedScore& score = _scores[place->second];
    return {score.Champion, score.Tank.Score};
}

BestScore GuildBattleActions::GetBestChampionScore() const {
    PreloadScore();
    BestScore best;
    // The best starts at 0 and only a higher score replaces it, so equals keep the earlier player
    // and a score of 0 does not win.
    for (const CachedScore& score : _scores)
        if (score.Champion > best.Score) best = {score.PlayerId, score.Champion};
    return best;
}

BestScore GuildBattleActions::GetBestTankScore() const {
    PreloadScore();
    CachedScore best;
    // With 40 shields each, a last crush at 900 beats one at 1000. Players without shields or a
    // timestamp do not get past the initial 0 and 0, so the answer stays at player 0.
    for (const CachedScore& score : _scores)
        if (score.Tank.Score > best.Tank.Score ||
            (score.Tank.Score == best.Tank.Score && score.Tank.Timestamp < best.Tank.Timestamp))
            best = score;
    return {best.PlayerId, best.Tank.Score};
}

// ---- Boss events

std::int64_t BossEventActions::GetStartTimestamp() const { return Battle.LiveTimestamp.Value; }

std::int64_t BossEventActions::GetEndTimestamp() const { return Battle.EndTimestamp.Value; }

// An event that ends at 10000 enters this phase at 8200.
std::int64_t BossEventActions::GetStartSkirmishTimestamp() const { return GetEndTimestamp() - BossSkirmishSeconds; }

bool BossEventActions::IsSkirmishModeActive(int, std::int64_t now) const {
    // The first second of the phase belongs to it, the event's end does not. The line makes no
    // difference.
    return GetStartSkirmishTimestamp() <= now && !HasEnded(now);
}

std::optional<Teams> BossEventActions::GetTeams(std::optional<std::int64_t>, int lineIndex) const {
    const auto line = Battle.Lines.Find(lineIndex);
    if (!line) return std::nullopt;
    Teams teams;
    // The fighters' team numbers are ignored here, and Team2 stays empty.
    for (const auto& [id, fighter] : *line) teams.Team1.push_back(fighter);
    return teams;
}

LineScore BossEventActions::GetLineScore(std::optional<std::int64_t> myGuildId, int lineIndex) const {
    // Since Team2 is empty, its score is 0 in each answer.
    return SumScores(GetTeams(myGuildId, lineIndex));
}

FighterList BossEventActions::GetFighters(std::int64_t playerId, std::int64_t delayedScore) const {
    FighterList team = GetTeams(std::nullopt, 0).value_or(Teams{}).Team1;
    SortFighters(team, playerId, delayedScore);
    return team;
}

}  // namespace Velmora::Bridge
