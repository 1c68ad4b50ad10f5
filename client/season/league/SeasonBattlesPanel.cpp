#include "client/season/league/SeasonBattlesPanel.h"

#include "client/season/league/ScheduledBattleSlot.h"
#include "client/season/league/SeasonDayInfoSlot.h"
#include "client/season/league/SeasonRankingSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/scroll/Positioning.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<SeasonBattlesPanel> registered{{"OnClickTab", &SeasonBattlesPanel::OnClickTab}};

void SeasonBattlesPanel::OnEnable() {
    Listen<Bridge::LeaguePreview>(&SeasonBattlesPanel::Refresh);
    RequestRefreshedData();
    _firstEnter = true;
    _showingDay =
        std::chrono::floor<std::chrono::days>(TimeUtils::TimestampToDateTime(GameServices::GetCurrentTimestamp()));
    Refresh();
    OnClickTab(RankingTab);
}

void SeasonBattlesPanel::RequestRefreshedData() {
    if (const auto game = GameServices::Game()) game->SeasonActions.GetLeague();
}

void SeasonBattlesPanel::Refresh() {
    RefreshBattles();
    RefreshDays();
    RefreshRanking();
}

void SeasonBattlesPanel::RefreshBattles() {
    const Bridge::Root& data = *GameServices::Data();
    if (const auto& days = data.LeaguePreview.GetAllDays(); !days.empty())
        _showingDay = std::max(_showingDay, days.front());
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const auto battles = ScheduleOf(_showingDay, data, now);
    _slots->RebuildSlots(static_cast<int>(battles.size()), [&](ScheduledBattleSlot& slot, int index) {
        slot.Setup(*battles[index], PhaseOf(*battles[index], data, now));
    });
}

void SeasonBattlesPanel::RefreshDays() {
    const Bridge::Root& data = *GameServices::Data();
    const auto days = data.LeaguePreview.GetAllDays();
    _days->RebuildSlots(static_cast<int>(days.size()), [&](SeasonDayInfoSlot& slot, int index) {
        slot.Setup(
            days[index], OwnBattleOn(days[index], data, GameServices::GetCurrentTimestamp()).get(),
            Late([this, tapped = Ref<SeasonDayInfoSlot>(&slot)] { SetShowingDay(tapped, /*centerDay=*/false); }));
        slot.MarkSelected(days[index] == _showingDay);
    });
}

void SeasonBattlesPanel::RefreshRanking() {
    const Bridge::Root& data = *GameServices::Data();
    const auto rows = data.LeagueRanking.Positions();
    _ranking->RebuildSlots(static_cast<int>(rows.size()), [&](SeasonRankingSlot& slot, int index) {
        const std::int64_t guildId = rows[index].GuildId;
        slot.Setup(KnownGuild(guildId), guildId == data.Player.GuildId.Value, rows[index],
                   Late(&SeasonBattlesPanel::DisableRewardsTooltip));
    });
}

void SeasonBattlesPanel::DisableRewardsTooltip(int slotNo) {
    _ranking->ExecuteOnEach([&](SeasonRankingSlot& slot) { slot.DisableRewardsTooltip(slotNo); });
}

void SeasonBattlesPanel::OnClickTab(int index) {
    for (const auto* switches : {&_tabs, &_bottomButtons})
        for (int tab = 0; tab < std::ssize(*switches); ++tab) (*switches)[tab]->SetState(tab == index);
    if (index == ScheduleTab && _firstEnter) RunUntilDisabled(_centring, SetCurrentDay());
}

Routine SeasonBattlesPanel::SetCurrentDay() {
    co_await Frames(1);  // the days are laid out by then
    Ref<SeasonDayInfoSlot> current;
    _days->ExecuteOnEach([&](SeasonDayInfoSlot& slot) {
        if (slot.Date == _showingDay) current = &slot;
    });
    if (current) SetShowingDay(current, std::exchange(_firstEnter, false));
}

void SeasonBattlesPanel::SetShowingDay(const Ref<SeasonDayInfoSlot>& slot, bool centerDay) {
    _days->ExecuteOnEach([&](SeasonDayInfoSlot& day) { day.MarkSelected(&day == slot.Get()); });
    if (!slot) return;
    _showingDay = slot->Date;
    if (centerDay) Positioning::ScrollToCenterTarget(_daysScroll, &slot->Object(), ScrollAxis::Horizontal);
    RefreshBattles();
}

}  // namespace Velmora
