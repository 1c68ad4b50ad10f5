/*
 * Shows one scheduled battle and opens its preview on request. Setup derives the whole look from
 * the battle and the phase that the caller worked out, and remembers the battle's id and whether
 * the own guild fights in it. ShowBattle relies on these two, so Setup has to come first.
 */
#include "client/season/league/ScheduledBattleSlot.h"

#include "client/battle/preview/BattlePreviewPanel.h"
#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<ScheduledBattleSlot> registered{{"ShowBattle", &ScheduledBattleSlot::ShowBattle}};

void ScheduledBattleSlot::Setup(const Bridge::ScheduledBattle& battle, BattlePhase phase) {
    const BattleSides sides{battle.GuildId1.Value, battle.GuildId2.Value, battle.Score1.Value, battle.Score2.Value};
    const std::int64_t myGuildId = GameServices::Data()->Player.GuildId.Value;
    _battleId = battle.BattleId.Value;
    _isItMyBattle = myGuildId == sides.Guild1 || myGuildId == sides.Guild2;
    _myBattleSwitch->SetState(_isItMyBattle);
    _enterBattle->SetState(_battleId != 0);

    const bool hasStarted = phase != BattlePhase::ToCome;
    // This switch tells all three phases apart, by the enum's number; the next one only knows
    // whether the battle has begun.
    _phaseSwitch->SetState(phase);
    _switch->SetState(hasStarted);
    _guilds->Setup(sides);
    // Must follow the Setup above, which has just handed over the scores.
    if (!hasStarted) _guilds->ClearScores();
    _time->SetText(hasStarted ? "" : TimeUtils::TimeOfDay(battle.StartTimestamp.Value));
    _debug->SetText(DayText(battle.GetStartDate()));
}

void ScheduledBattleSlot::ShowBattle() {
    if (_battleId == 0) return;
    // The player joins as an observer only in a battle between other guilds.
    PanelsManager::Show(PreviewType(), BattlePreviewPanel::Config{
                                           .BattleId = _battleId, .AddObserver = !_isItMyBattle, .IsPreview = true});
}

}  // namespace Velmora
