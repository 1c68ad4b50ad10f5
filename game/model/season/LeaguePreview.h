#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/battle/ScheduledBattle.h"

namespace Velmora::Bridge {

// The league battles of the season, by the days of the device's calendar.
class LeaguePreview : public Array<ScheduledBattle> {
public:
    using Day = std::chrono::local_days;
    using Time = std::chrono::local_seconds;
    using BattleList = std::vector<std::shared_ptr<const ScheduledBattle>>;

    static constexpr std::size_t UsualDays = 30;

    static bool IsSameDay(std::optional<Time> a, std::optional<Time> b);  // also if both are missing
    static int GetDaysDifference(Time to, Time from);                     // 1 from 23:50 to 00:10

    void PreloadCache() const;                   // the queries do that themselves
    const std::vector<Day>& GetAllDays() const;  // those with battles, rising; holds until the next change
    // How many days have battles. A day is 24 hours here, counted from `seasonStart`, so that "day 3 of 7" reads the
    // same on every device.
    std::size_t CountOfDays(std::int64_t seasonStart) const;
    BattleList GetBattles(Day day) const;  // the earliest first
    std::shared_ptr<const ScheduledBattle> GetMyBattle(Day day, std::int64_t myGuildId) const;
    std::shared_ptr<const ScheduledBattle> GetBattle(std::int64_t battleId) const;
    int GetLeagueDay(std::int64_t battleId) const;  // counts the days with battles from 1; 0 for an unknown battle

protected:
    void OnUpdate(Change) override { _calendar.Value = nullptr; }

private:
    struct Calendar;
    const Calendar& GetCalendar() const;

    mutable NotCopied<std::shared_ptr<const Calendar>> _calendar;
};

}  // namespace Velmora::Bridge
