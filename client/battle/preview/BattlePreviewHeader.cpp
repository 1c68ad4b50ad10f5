#include "client/battle/preview/BattlePreviewHeader.h"

#include "client/guild/widgets/GuildMembersOnline.h"
#include "client/guild/widgets/GuildPower.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattlePreviewHeader> registered;

namespace {

constexpr double TimeCheckSeconds = 2;

}  // namespace

void BattlePreviewHeader::Setup(std::shared_ptr<const Bridge::Battle> battle, std::int64_t myGuildId) {
    _battle = std::move(battle);
    _myGuildId = myGuildId;
    Refresh();
}

void BattlePreviewHeader::SetupBattleCounter() {
    const Bridge::Root& data = *GameServices::Data();
    _battleCounter->SetText(_battle ? _battle->SeasonDay.Value : 0,
                            data.LeaguePreview.CountOfDays(data.Season.StartTimestamp.Value));
}

void BattlePreviewHeader::Refresh() {
    const BattleSides sides = SidesOf(_battle.get(), _myGuildId);
    _guilds->Setup(sides);
    _guildPower1->Setup(sides.Guild1);
    _guildPower2->Setup(sides.Guild2);
    _membersOnline1->Setup(_battle ? _battle->Id : 0, sides.Guild1);
    _membersOnline2->Setup(_battle ? _battle->Id : 0, sides.Guild2);

    _timeCheck.Stop();
    _startTimer->StopAndHideTimer();
    _time->Object().SetActive(false);
    _isKnownSwitch->SetState(_battle != nullptr);
    if (_battle) {
        ShowTimes();
        SetupBattleCounter();
    } else {
        _battleStateSwitch->SetState(false);
        _guilds->ClearScores();
        _endTimer->StopAndHideTimer();
        _battleCounter->SetText(0, 0);
    }
}

void BattlePreviewHeader::ShowTimes() {
    const std::int64_t start = _battle->Actions().GetStartTimestamp(), end = _battle->Actions().GetEndTimestamp();
    const bool hasBegun = start < GameServices::GetCurrentTimestamp();
    _battleStateSwitch->SetState(hasBegun);
    _endTimer->SetTimer(GameServices::GetCurrentTimestamp, end);
    if (hasBegun) return;

    _time->SetText(TimeUtils::TimeOfDay(start), TimeUtils::TimeOfDay(end));
    _time->Object().SetActive(true);
    _startTimer->SetTimer(GameServices::GetCurrentTimestamp, start, Late(&BattlePreviewHeader::Refresh));
    RunUntilDisabled(_timeCheck, AfterRealSeconds(TimeCheckSeconds, [this] { Refresh(); }));
}

}  // namespace Velmora
