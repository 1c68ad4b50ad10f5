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

namespace {

enum class BattleState { Upcoming, Running, Ended };

}  // namespace

void BattleSlot::Setup(std::shared_ptr<const Bridge::Battle> battle) {
    _battle = std::move(battle);
    const Bridge::Root& data = *GameServices::Data();
    const Bridge::BattleActionsBase& rules = _battle->Actions();
    const std::int64_t myGuildId = data.Player.GuildId.Value;

    _guilds->Setup(SidesOf(_battle.get(), myGuildId));
    _isItMyBattle = rules.IsMyBattle(myGuildId);
    _battleIdLabel->SetText(_battle->Id);

    const std::int64_t start = rules.GetStartTimestamp();
    if (GameServices::GetCurrentTimestamp() < start)
        _endTimer->SetTimer(GameServices::GetCurrentTimestamp, start, Late(&BattleSlot::UpdateBattleState));
    else
        _endTimer->StopAndHideTimer();

    _skirmishNumber->SetText(_battle->SeasonDay.Value, DaysOfSeason(data));
    _skirmishTime->SetText(TimeUtils::TimeOfDay(start), TimeUtils::TimeOfDay(rules.GetEndTimestamp()));
    UpdateBattleState();
}

void BattleSlot::UpdateBattleState() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (!_battle || now < _battle->Actions().GetStartTimestamp())
        _battleStateSwitch->SetState(BattleState::Upcoming);
    else
        _battleStateSwitch->SetState(_battle->Actions().GetEndTimestamp() < now ? BattleState::Ended
                                                                                : BattleState::Running);
}

void BattleSlot::EnterBattle() {
    if (!_battle || _battle->Id == 0) return;
    PanelsManager::Show(PanelType::BattlePreview,
                        BattlePreviewPanel::Config{.BattleId = _battle->Id, .AddObserver = !_isItMyBattle});
}

}  // namespace Velmora
