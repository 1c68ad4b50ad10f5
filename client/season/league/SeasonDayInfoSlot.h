#pragma once
#include "engine/scene/Component.h"
#include "game/model/season/LeaguePreview.h"

namespace Tessane {
class MultiSwitch;
}  // namespace Tessane

namespace Velmora {

class GuildBanner;

// One day of the season's schedule, with the own guild's first battle. Its template is Widgets/Season/Day.
class SeasonDayInfoSlot : public Component {
public:
    enum class DayDiff { BigDifference, Yesterday, Today, Tomorrow };

    void Setup(std::optional<Bridge::LeaguePreview::Day> date, const Bridge::ScheduledBattle* battle, Callback<> onTap);
    void MarkSelected(bool selected);
    void OnTap() { _onTap(); }

    Bridge::LeaguePreview::Day Date{};

private:
    Ref<Label> _date = Field("_date");
    Ref<Label> _score1 = Field("_score1"), _score2 = Field("_score2");
    Ref<Label> _hour = Field("_hour");
    Ref<MultiSwitch> _dateSwitch = Field("_dateSwitch");  // by DayDiff
    Ref<MultiSwitch> _current = Field("_current");
    Ref<GuildBanner> _guildBanner1 = Field("_guildBanner1"), _guildBanner2 = Field("_guildBanner2");

    Callback<> _onTap;
};

}  // namespace Velmora
