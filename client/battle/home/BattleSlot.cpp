/*
 * Shows one battle with its guilds, headline, times and state, and opens its preview on a tap.
 * Setup stores the battle first, because the timer's callback, UpdateBattleState and EnterBattle
 * read it later. Subclasses can replace the headline, the way a state is shown and the panel that
 * opens, while the order of the steps stays here.
 */
#include "client/battle/home/BattleSlot.h"

#include "client/battle/GuildPair.h"
#include "client/battle/preview/BattlePreviewPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleSlot> registered{{"EnterBattle", &BattleSlot::EnterBattle}};

void BattleSlot::Setup(std::shared_ptr<const Bridge::Battle> battle, Callback<> onTimerEnded) {
    _battle = std::move(battle);
    const Bridge::BattleActionsBase& rules = _battle->Actions();
    const std::int64_t myGuildId = GameServices::Data()->Player.GuildId.Value;

    _guilds->Setup(SidesOf(_battle.get(), myGuildId));
    // Kept for EnterBattle, which asks to be added as an observer when the battle isn't the
    // player's own.
    _isItMyBattle = rules.IsMyBattle(myGuildId);

    const std::int64_t start = rules.GetStartTimestamp();
    // The timer counts to the start, so a battle whose start has been reached gets none, and a
    // timer left from an earlier Setup is stopped.
    if (GameServices::GetCurrentTimestamp() < start)
        _endTimer->SetTimer(GameServices::GetCurrentTimestamp, start, Late([this, onTimerEnded] {
                                // The slot updates itself before it tells the caller, whose
                                // callback may rebuild the list that holds this slot.
                                UpdateBattleState();
                                onTimerEnded();
                            }));
    else
        _endTimer->StopAndHideTimer();

    ShowHeadline(*_skirmishNumber, *_battle);
    _skirmishTime->SetText(TimeUtils::TimeOfDay(start), TimeUtils::TimeOfDay(rules.GetEndTimestamp()));
    UpdateBattleState();
}

void BattleSlot::UpdateBattleState() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // Without a battle the state is upcoming, so this can be called before Setup.
    if (!_battle || !_battle->Actions().HasBegun(now))
        ShowState(BattleState::Upcoming);
    else
        ShowState(_battle->Actions().HasEnded(now) ? BattleState::Ended : BattleState::Running);
}

void BattleSlot::ShowHeadline(TextSetter& headline, const Bridge::Battle& battle) {
    const Bridge::Root& data = *GameServices::Data();
    // Two values for the text: the day of the season and the season's count of days, derived from
    // its start.
    headline.SetText(battle.SeasonDay.Value, data.LeaguePreview.CountOfDays(data.Season.StartTimestamp.Value));
}

void BattleSlot::ShowState(BattleState state) { _battleStateSwitch->SetState(state); }

void BattleSlot::EnterBattle() {
    // With no battle, or one with id 0, there is nothing to preview and the tap is ignored.
    if (!_battle || _battle->Id == 0) return;
    PanelsManager::Show(PreviewType(),
                        BattlePreviewPanel::Config{.BattleId = _battle->Id, .AddObserver = !_isItMyBattle});
}

}  // namespace Velmora
