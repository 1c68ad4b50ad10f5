#include "game/model/season/Divisions.h"
#include "game/model/season/LeaguePreview.h"
#include "game/model/season/LeagueRanking.h"

#include <algorithm>
#include <map>
#include <set>

namespace Velmora::Bridge {
namespace {

LeaguePreview::Day DayOf(LeaguePreview::Time time) { return std::chrono::floor<std::chrono::days>(time); }

std::string LeagueRewardKey(int division, int place) { return std::to_string(division) + '_' + std::to_string(place); }

}  // namespace

struct LeaguePreview::Calendar {
    std::vector<Day> Days;
    std::map<Day, BattleList> BattlesByDay;
    std::unordered_map<std::int64_t, std::shared_ptr<const ScheduledBattle>> BattlesById;
};

const LeaguePreview::Calendar& LeaguePreview::GetCalendar() const {
    PreloadCache();
    return *_calendar.Value;
}

void LeaguePreview::PreloadCache() const {
    if (_calendar.Value) return;
    Calendar calendar;
    for (const ScheduledBattle& battle : *this) {
        calendar.BattlesById[battle.BattleId.Value] = Share(battle);
        calendar.BattlesByDay[DayOf(battle.GetStartDate())].push_back(Share(battle));
    }
    for (auto& [day, battles] : calendar.BattlesByDay) {
        calendar.Days.push_back(day);
        std::ranges::stable_sort(battles, {}, [](const auto& battle) { return battle->StartTimestamp.Value; });
    }
    _calendar.Value = std::make_shared<Calendar>(std::move(calendar));
}

bool LeaguePreview::IsSameDay(std::optional<Time> a, std::optional<Time> b) {
    return a && b ? DayOf(*a) == DayOf(*b) : !a && !b;
}

int LeaguePreview::GetDaysDifference(Time to, Time from) { return static_cast<int>((DayOf(to) - DayOf(from)).count()); }

const std::vector<LeaguePreview::Day>& LeaguePreview::GetAllDays() const { return GetCalendar().Days; }

std::size_t LeaguePreview::CountOfDays(std::int64_t seasonStart) const {
    if (!Present()) return UsualDays;
    std::set<std::chrono::days> days;
    for (const ScheduledBattle& battle : *this)
        days.insert(
            std::chrono::floor<std::chrono::days>(std::chrono::seconds(battle.StartTimestamp.Value - seasonStart)));
    return days.size();
}

LeaguePreview::BattleList LeaguePreview::GetBattles(Day day) const {
    const auto& byDay = GetCalendar().BattlesByDay;
    const auto found = byDay.find(day);
    return found == byDay.end() ? BattleList() : found->second;
}

std::shared_ptr<const ScheduledBattle> LeaguePreview::GetMyBattle(Day day, std::int64_t myGuildId) const {
    for (const auto& battle : GetBattles(day))
        if (battle->GuildId1.Value == myGuildId || battle->GuildId2.Value == myGuildId) return battle;
    return nullptr;
}

std::shared_ptr<const ScheduledBattle> LeaguePreview::GetBattle(std::int64_t battleId) const {
    const auto& byId = GetCalendar().BattlesById;
    const auto found = byId.find(battleId);
    return found == byId.end() ? nullptr : found->second;
}

int LeaguePreview::GetLeagueDay(std::int64_t battleId) const {
    const auto battle = GetBattle(battleId);
    if (!battle) return 0;
    const std::vector<Day>& days = GetAllDays();
    const auto day = std::ranges::find(days, DayOf(battle->GetStartDate()));
    return day == days.end() ? 0 : static_cast<int>(day - days.begin()) + 1;
}

void LeagueRanking::OnUpdate(Change) {
    int place = 0;
    for (LeagueRankingPosition& row : *this) row.Place = ++place;
}

int LeagueRanking::GetGuildPlace(std::int64_t guildId) const {
    const auto row = FindIf([&](const LeagueRankingPosition& row) { return row.GuildId == guildId; });
    return row ? row->Place : 0;
}

std::vector<LeagueRankingPosition> LeagueRanking::GetAroundGuild(std::int64_t guildId, int offset) const {
    const LeagueRankingPosition* row = std::ranges::find(*this, guildId, &LeagueRankingPosition::GuildId);
    if (row == end()) return {};
    const std::ptrdiff_t size = end() - begin(), side = std::max(offset, 0), count = std::min(2 * side + 1, size);
    const LeagueRankingPosition* first = begin() + std::clamp<std::ptrdiff_t>(row - begin() - side, 0, size - count);
    return {first, first + count};
}

void LeagueStat::List(Members& members) { members("position", RankingPlace); }

int LeagueStats::GetGuildPlace(std::int64_t guildId) const {
    const auto stat = Find(guildId);
    return stat ? stat->RankingPlace.Value : 0;
}

void DivisionLevel::List(Members& members) { members("div_no", DivisionNo)("max_lvl", Cap); }

int DivisionLevel::KeyOf(const JsonView& json) { return json["div_no"].As<int>(); }

int DivisionLevels::GetCap(int divisionNo) const {
    const auto level = Find(divisionNo);
    return level ? level->Cap.Value : 0;
}

void StaticLeagueReward::List(Members& members) { members("div", Division)("no", Number)("reward", Reward); }

std::string StaticLeagueReward::KeyOf(const JsonView& json) {
    return LeagueRewardKey(json["div"].As<int>(), json["no"].As<int>());
}

std::shared_ptr<const StaticLeagueReward> StaticLeagueRewards::GetReward(int division, int place) const {
    return Find(LeagueRewardKey(division, place));
}

void StaticTrophy::List(Members& members) { members("id", Id)("div_no", DivisionNo)("i", AssetId)("t", Type); }

std::shared_ptr<const StaticTrophy> StaticTrophies::Get(std::int64_t id) const {
    return FindIf([&](const StaticTrophy& trophy) { return trophy.Id.Value == id; });
}

std::shared_ptr<const StaticTrophy> StaticTrophies::GetByDivision(int divisionNo) const {
    return FindIf([&](const StaticTrophy& trophy) { return trophy.DivisionNo.Value == divisionNo; });
}

}  // namespace Velmora::Bridge
