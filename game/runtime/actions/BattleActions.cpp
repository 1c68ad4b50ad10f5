/*
 * Checks and sends the player's moves, and handles the watching of battles and the claims of
 * energy. A roll passes its checks first, then pays its energy in the model, then goes through
 * `SendMove`, which tells the BattleDataHandler the request's id before it sends. Energy and claim
 * flags change before the answer; such requests name `Changed::Player`, so that a refusal fetches
 * the true values. The list of observed battles lies in the LocalDataManager and decides whether
 * an observer has to be signed off.
 */
#include "game/runtime/actions/BattleActions.h"

#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/runtime/Game.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/messages/BattleMessages.h"

#include <algorithm>

namespace Velmora {

using namespace Messages;

namespace {

// A flag that is not present stays that way, in place of turning into a 0 that the server never
// sent.
void MarkClaimed(Primitive<int>& canBeClaimed) {
    if (canBeClaimed.Present()) canBeClaimed.Set(0);
}

}  // namespace

// ---- Rolls

template <class Message>
bool GameActions::BattleActions::Roll(const DiceRoll& roll, Callback<Verdict> answered) {
    // The checks come before any change, since a false return promises that no energy is gone and
    // no callback will come.
    if (!Data().Player.Present()) return false;
    if (!roll.ForEnergyOffer && !CanPay(roll.Multiplier)) return false;
    if (!IsLineOpen(roll.BattleId, roll.Line)) return false;

    if (!roll.ForEnergyOffer) SpendEnergy(roll.Multiplier);
    // A roll for an offer has taken nothing, so its refusal leaves nothing to fetch again.
    SendMove(Message(roll.Multiplier, roll.Line, roll.BattleId, roll.ForcedMove, roll.IsAuto), std::move(answered),
             roll.ForEnergyOffer ? Changed::Nothing : Changed::Player);
    return true;
}

bool GameActions::BattleActions::BattleRollDices(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError) {
    return Roll<BattleMoveMessage>(roll, OnSuccess(onSuccess, onError));
}

bool GameActions::BattleActions::TournamentBattleRollDices(const DiceRoll& roll, Callback<> onSuccess,
                                                           Callback<> onError) {
    return Roll<TournamentBattleMoveMessage>(roll, OnSuccess(onSuccess, onError));
}

bool GameActions::BattleActions::BossEventRollDices(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError) {
    return Roll<BossEventMoveMessage>(roll, OnSuccess(onSuccess, onError));
}

bool GameActions::BattleActions::TrainingRollDices(int multiplier, std::int64_t battleNo, int stepNo,
                                                   Callback<> onSuccess, Callback<> onError) {
    // No battle or line is looked up here. With 10 energy and a multiplier of 3, 7 are left at
    // once, and a refusal fetches the player again.
    if (!Data().Player.Present() || !CanPay(multiplier)) return false;

    SpendEnergy(multiplier);
    SendMove(TrainingMoveMessage(multiplier, battleNo, stepNo), OnSuccess(onSuccess, onError), Changed::Player);
    return true;
}

bool GameActions::BattleActions::CanPay(int energy) const {
    const std::int64_t current = Data().Player.Energy.Value;
    // Exactly enough will do: 5 energy pay for a multiplier of 5.
    if (current >= energy) return true;
    _logger.Warning("cannot roll, not enough energy",
                    {"current: " + std::to_string(current), "required: " + std::to_string(energy)});
    return false;
}

// All lines that have not ended are open, not only the one that ends next.
bool GameActions::BattleActions::IsLineOpen(std::int64_t battleId, int line) const {
    const auto battle = Data().BattleLog.GetBattle(battleId);
    if (!battle) {
        _logger.Warning("missing battle", {"battle id: " + std::to_string(battleId)});
        return false;
    }
    const auto& serverTime = Data().ServerTimestamp;
    // Without a server time `now` is 0, so a line with an end above 0 counts as open.
    const std::int64_t now = serverTime.Present() ? serverTime.GetCurrentTimestamp() : 0;
    const std::int64_t end = battle->Actions().GetLineTimestamps(line).End;
    // The end itself is too late: with an end of 1000, a roll at 999 passes and one at 1000 does
    // not.
    if (now < end) return true;
    _logger.Warning("cannot execute battle move, line finished",
                    {"current timestamp: " + std::to_string(now), "line end timestamp: " + std::to_string(end)});
    return false;
}

// Falls before the answer comes, so the button never offers a roll that cannot be paid.
void GameActions::BattleActions::SpendEnergy(int energy) {
    Bridge::Player& player = Data().Player;
    player.Energy.Set(player.Energy.Value - energy);
    Announce(player);
}

void GameActions::BattleActions::SendMove(NetworkMessage move, Callback<Verdict> answered, Changed changed) {
    // The handler must know the id before the answer can come. The id is read here and for the
    // callback before the message is moved away.
    _game.BattleDataHandler.BattleMoveSent(move.Id());
    const auto onVerdict = [this, id = move.Id(), answered](Verdict verdict) {
        // Otherwise the player's next score would be taken for the answer.
        if (!verdict) _game.BattleDataHandler.BattleMoveFailed(id);
        answered(verdict);
    };
    Send(std::move(move), Late(onVerdict), Blocking::No, changed);
}

// ---- Fetching and watching

void GameActions::BattleActions::GetBattle(std::int64_t battleId, bool addObserver, Callback<Verdict> onFinish) {
    auto& observed = LocalData().ObservedBattles;
    // An id enters the list once at most, so one `DeleteBattleObserver` is enough after several
    // fetches. The request itself is sent each time.
    if (addObserver && std::ranges::find(observed, battleId) == observed.end()) observed.push_back(battleId);
    Send(BattleGetBattleMessage(battleId, addObserver), std::move(onFinish));
}

void GameActions::BattleActions::GetLineState(std::int64_t battleId, int lineNo, Callback<> onFinish) {
    // `onFinish` takes no verdict, so it runs after a refusal as well.
    Send(BattleGetLineMessage(battleId, lineNo), Late(onFinish));
}

void GameActions::BattleActions::DeleteBattleObserver(std::int64_t battleId) {
    // The id leaves the list in the same step that tests for it, so a second call sends nothing.
    if (std::erase(LocalData().ObservedBattles, battleId) > 0) Send(DeleteBattleObserverMessage(battleId));
}

void GameActions::BattleActions::GetBattlesList() { Send(BattleGetBattlesInfoMessage()); }

void GameActions::BattleActions::GetTournamentBattles() { Send(GetTournamentBattlesMessage()); }

void GameActions::BattleActions::ListenToBattle(std::int64_t battleId, int lineIndex) {
    _game.BattleDataHandler.ListenToBattle(battleId, lineIndex);
}

void GameActions::BattleActions::ListenToBattleAllLines(std::int64_t battleId) {
    _game.BattleDataHandler.ListenToBattleAllLines(battleId);
}

void GameActions::BattleActions::ClearPreviousMoveRequestId() { _game.BattleDataHandler.ClearPreviousMoveRequestId(); }

// ---- Skirmish energy and emojis

void GameActions::BattleActions::ClaimSkirmishEnergy() {
    MarkClaimed(Data().Player.EnergySkirmishCanBeClaimed);
    Send(ClaimSkirmishEnergyMessage(), Changed::Player);
}

void GameActions::BattleActions::ClaimBossEventSkirmishEnergy(std::int64_t battleId) {
    MarkClaimed(Data().Player.BossEventEnergySkirmishCanBeClaimed);
    Send(ClaimBossEventSkirmishEnergyMessage(battleId), Changed::Player);
}

void GameActions::BattleActions::ClaimTournamentSkirmishEnergy(std::int64_t battleId) {
    MarkClaimed(Data().Player.EnergyTournamentSkirmishCanBeClaimed);
    Send(ClaimTournamentSkirmishEnergyMessage(battleId), Changed::Player);
}

void GameActions::BattleActions::UseEmoji(std::int64_t battleId, int lineIndex, std::uint64_t skinId) {
    Send(UseEmojiMessage(battleId, lineIndex, skinId));
}

}  // namespace Velmora
