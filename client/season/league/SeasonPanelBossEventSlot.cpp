#include "client/season/league/SeasonPanelBossEventSlot.h"

#include "client/battle/boss/BossEventPanel.h"
#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

static const Registered<SeasonPanelBossEventSlot> registered{
    {"EnterBossEvent", &SeasonPanelBossEventSlot::EnterBossEvent}};

void SeasonPanelBossEventSlot::Setup(const Bridge::Battle* bossEvent, Callback<> onTimerEnded) {
    _battleId = bossEvent ? bossEvent->Id : 0;
    const std::int64_t start = bossEvent ? bossEvent->Actions().GetStartTimestamp() : 0;
    const std::int64_t end = bossEvent ? bossEvent->Actions().GetEndTimestamp() : 0;
    const bool hasStarted = GameServices::GetCurrentTimestamp() >= start;
    const std::int64_t next = hasStarted ? end : start;
    _battleStateSwitch->SetState(hasStarted);
    _date->SetText([next] { return DayText(TimeUtils::TimestampToDateTime(next)) + " " + TimeUtils::TimeOfDay(next); });
    _timer->SetTimer(GameServices::GetCurrentTimestamp, next, std::move(onTimerEnded));
}

void SeasonPanelBossEventSlot::EnterBossEvent() {
    if (_battleId != 0) PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = _battleId});
}

}  // namespace Velmora
