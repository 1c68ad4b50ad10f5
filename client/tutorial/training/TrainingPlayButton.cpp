/*
 * Sends a training's rolls with a step number and counts the accepted ones. Run takes the step
 * from ForceCritAttack or else from StepNo, OnRollSuccess advances PlayButtonStepNo, and ResultOf
 * compares that counter with LevelUpStepNo.
 */
#include "client/tutorial/training/TrainingPlayButton.h"

#include "client/battle/roll/RollMultiplier.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <cstdlib>

namespace Velmora {

static const Registered<TrainingPlayButton> registered;

void TrainingPlayButton::Setup(std::optional<std::int64_t> battleId) {
    PlayButton::Setup(battleId, 0);
    ForceCritAttack.reset();
}

std::shared_ptr<TrainingData> TrainingPlayButton::Data() const {
    return BattleId ? Trainings::Find(*BattleId) : nullptr;
}

bool TrainingPlayButton::CanPlay() const {
    // Energy equal to the multiplier is enough: a multiplier of 5 needs 5.
    return IsFree() && GameServices::Data()->Player.Energy.Value >= Multiplier().GetMultiplier();
}

bool TrainingPlayButton::Run() {
    const auto game = GameServices::Game();
    if (!CanPlay() || !BattleId || !game) return false;
    const auto data = Data();
    const int step = ForceCritAttack.value_or(data ? data->StepNo : 0);
    // The server gets the id without its sign, whereas Trainings::Find needs it as it stands.
    if (!game->BattleActions.TrainingRollDices(Multiplier().GetMultiplier(), std::abs(*BattleId), step,
                                               Late([this, data] { OnRollSuccess(data); }),
                                               LateUntilDisabled([this] { OnRollError(); })))
        return false;
    // Reached only when the request went out. After a false return the forced step is kept for the
    // next attempt.
    ForceCritAttack.reset();
    OnRollSent();
    return true;
}

void TrainingPlayButton::OnRollSuccess(const std::shared_ptr<TrainingData>& data) {
    _onRollSuccessEvent();
    // The data was captured when the roll was sent, so the step counts for that training even if
    // the button has since been set up for another.
    if (data) ++data->PlayButtonStepNo;
}

RollResultEventData TrainingPlayButton::ResultOf(const Bridge::BattleMove& move) const {
    RollResultEventData result = PlayButton::ResultOf(move);
    // PlayButtonStepNo is this roll's step. The screen copies it to StepNo on the same event, sooner or later.
    if (const auto data = Data(); data && data->PlayButtonStepNo == data->LevelUpStepNo) result.WasLevelUp = true;
    result.ShowLevelUpDelay = 1.5;
    if (result.CritResult)
        if (const auto opponent = Trainings::GetFighter(BattleId.value_or(0), result.CritResult->OpponentId.Value))
            result.OpponentName = opponent->Name;
    return result;
}

}  // namespace Velmora
