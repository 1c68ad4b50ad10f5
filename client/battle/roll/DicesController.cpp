#include "client/battle/roll/DicesController.h"

#include "client/battle/roll/Dice.h"
#include "client/battle/roll/ShowRollResultRequirements.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/audio/PlayAudio.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"

#include <cassert>

namespace Velmora {

namespace {

using GameServices::Rise;

const Registered<ShowRollResultRequirements> requirements;
const Registered<DicesController> registered{{"RollAnimationFinished", &DicesController::RollAnimationFinished},
                                             {"PostRollAnimationFinished", &DicesController::PostRollAnimationFinished},
                                             {"ShowRollResult1", &DicesController::ShowRollResult1},
                                             {"ShowRollResult2", &DicesController::ShowRollResult2}};

}  // namespace

void DicesController::OnEnable() {
    Listen<DiceRollEventData>(&DicesController::OnDiceRoll);
    Listen<Bridge::BattleMove>(&DicesController::OnBattleMove);
    ResetDices();
}

void DicesController::OnDiceRoll(const DiceRollEventData& roll) {
    _battleId = roll.BattleId;
    _lineIndex = roll.LineNo;
    if (roll.Action == DiceRollEventData::ActionType::Error) ResetDices();
    if (roll.Action != DiceRollEventData::ActionType::Start) return;
    for (int i = 0; i < std::ssize(_dices); ++i) _dices[i]->StartRoll(i);
    _throwSound->Play();
}

void DicesController::OnBattleMove(const Bridge::BattleMove& move) {
    if (move.Slots.Size() != DiceCount) {
        Services::Log().Error("wrong roll result");
        return ResetDices();
    }
    _move = &move;
    Begin(Stage::Stopping);
    ShowOneByOne(SymbolsOf(move));
}

void DicesController::ShowOneByOne(const std::vector<RollSlotType>& symbols) {
    assert(_dices.size() == DiceCount);
    const RollFinish finish = FinishOf(symbols[0], symbols[1], symbols[2]);
    _isWin = finish == RollFinish::Win;
    _dices[0]->FinishRoll(symbols[0], finish);
    _dices[1]->FinishRoll(symbols[1], finish);
    if (finish == RollFinish::AlmostWin)
        _dices[2]->FinishAlmostWinRoll(symbols[2], symbols[0]);
    else
        _dices[2]->FinishRoll(symbols[2], finish);
}

void DicesController::Begin(Stage stage) {
    _stage = stage;
    _diceUnderWay = DiceCount;
}

void DicesController::RollAnimationFinished() { OnDieEnded(Stage::Stopping); }
void DicesController::PostRollAnimationFinished() { OnDieEnded(Stage::ShowingResult); }

void DicesController::OnDieEnded(Stage stage) {
    if (stage != _stage || --_diceUnderWay != 0) return;
    if (stage == Stage::Stopping)
        OnAllRollAnimationsFinished();
    else
        Finish();
}

void DicesController::OnAllRollAnimationsFinished() {
    const bool hasPostRoll = _isWin || GameServices::GameName() == GameCodeName::Kestrow;
    if (hasPostRoll) Begin(Stage::ShowingResult);
    (_isWin ? _bigWinSound : _normalWinSound)->Play();
    if (!_isWin) Rise(ShowRollResultEventData{_move});
    for (const Ref<Dice>& dice : _dices) dice->ShowWin(_isWin);
    if (!hasPostRoll) Finish();
}

void DicesController::ShowRollResult1() {
    if (_move && _requirements->IsMetForShowRollResult1(_move->Type.Value)) Rise(ShowRollResultEventData{_move});
}

void DicesController::ShowRollResult2() {
    if (_move && _requirements->IsMetForShowRollResult2(_move->Type.Value)) Rise(ShowRollResultEventData{_move});
}

void DicesController::Finish() {
    _stage = Stage::None;
    Rise(DiceAnimationFinishedEventData{_move});
}

void DicesController::OnDisable() {
    ResetDices();
    const auto data = GameServices::Data();
    const int update = _move && data ? _move->UpdateNumber() : data ? data->UpdateNumber() : 0;
    const bool isCollectedLater = _move && _move->WasLevelUp;
    if (!isCollectedLater) Rise(EnergyUpdateExecute(update, {}, /*animateCurrency=*/false));
    Rise(ShieldsUpdateExecute(update, {}));
    Rise(XpUpdateExecute(update, {}, /*animateCurrency=*/false));
    Rise(LevelUpdateExecute(update, {}));
    if (IsLineFinished()) Rise(ScoreUpdateExecute(update, {}));
    Rise(DiceRollEventData{DiceRollEventData::ActionType::Left, _battleId, _lineIndex});
    _move = nullptr;
    _battleId.reset();
    _lineIndex.reset();
}

bool DicesController::IsLineFinished() const {
    const auto data = GameServices::Data();
    if (!data || !_battleId || !_lineIndex) return false;
    const auto battle = data->BattleLog.GetBattle(*_battleId);
    return battle && battle->Actions().IsLineFinished(*_lineIndex, GameServices::GetCurrentTimestamp());
}

void DicesController::ResetDices() {
    _stage = Stage::None;
    for (const Ref<Dice>& dice : _dices) dice->ResetState();
}

}  // namespace Velmora
