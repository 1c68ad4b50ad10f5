#include "client/season/league/SeasonDayInfoSlot.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace {

const Registered<SeasonDayInfoSlot> registered{{"OnTap", &SeasonDayInfoSlot::OnTap}};

SeasonDayInfoSlot::DayDiff DayDiffOf(int daysFromToday) {
    using enum SeasonDayInfoSlot::DayDiff;
    return daysFromToday == -1 ? Yesterday : daysFromToday == 0 ? Today : daysFromToday == 1 ? Tomorrow : BigDifference;
}

}  // namespace

void SeasonDayInfoSlot::Setup(std::optional<Bridge::LeaguePreview::Day> date, const Bridge::ScheduledBattle* battle,
                              Callback<> onTap) {
    const auto now = TimeUtils::TimestampToDateTime(GameServices::GetCurrentTimestamp());
    _onTap = std::move(onTap);
    if (date) Date = *date;
    _date->SetText(date ? DayText(*date) : "");
    _dateSwitch->SetState(date ? DayDiffOf(Bridge::LeaguePreview::GetDaysDifference(*date, now))
                               : DayDiff::BigDifference);

    const bool isToCome = battle && battle->GetStartDate() > now, hasScores = battle && !isToCome;
    _hour->SetText(isToCome ? TimeUtils::TimeOfDay(battle->StartTimestamp.Value) : "");
    _score1->SetText(hasScores ? std::to_string(battle->Score1.Value) : "");
    _score2->SetText(hasScores ? std::to_string(battle->Score2.Value) : "");
    _guildBanner1->Setup(battle ? battle->GuildId1.Value : 0);
    _guildBanner2->Setup(battle ? battle->GuildId2.Value : 0);
}

void SeasonDayInfoSlot::MarkSelected(bool selected) { _current->SetState(selected); }

}  // namespace Velmora
