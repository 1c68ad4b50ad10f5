#pragma once
#include "game/runtime/actions/GameActions.h"

namespace Velmora {

enum class RollSlotType;

// What the player does in a battle; Bridge::BattleActions knows its rules. Nothing here blocks the player's input.
class GameActions::BattleActions final : public Actions {
public:
    using Actions::Actions;

    // A roll costs `multiplier` energy, which is taken at once. False, and neither callback, without that energy, a
    // known battle, or time left on the line. A roll `forEnergyOffer` needs and takes no energy: the server answers it
    // with an offer. `forcedMove` is for developers, and None otherwise.
    bool BattleRollDices(int multiplier, int line, std::int64_t battleId, bool isAuto, RollSlotType forcedMove,
                         bool forEnergyOffer, Callback<> onSuccess = {}, Callback<> onError = {});
    bool TournamentBattleRollDices(int multiplier, int line, std::int64_t battleId, bool isAuto,
                                   RollSlotType forcedMove, bool forEnergyOffer, Callback<> onSuccess = {},
                                   Callback<> onError = {});
    bool BossEventRollDices(int multiplier, int line, std::int64_t battleId, bool isAuto, RollSlotType forcedMove,
                            bool forEnergyOffer, Callback<> onSuccess = {}, Callback<> onError = {});
    // Needs the energy only.
    bool TrainingRollDices(int multiplier, std::int64_t battleNo, int stepNo, Callback<> onSuccess = {},
                           Callback<> onError = {});

    // `onFinish` runs whatever the verdict. An observer gets the pushes of a battle that is not his guild's.
    void GetBattle(std::int64_t battleId, bool addObserver, Callback<> onFinish = {});
    void GetLineState(std::int64_t battleId, int lineNo, Callback<> onFinish = {});
    void DeleteBattleObserver(std::int64_t battleId);  // does nothing for a battle that is not observed
    void GetBattlesList();
    void GetTournamentBattles();

    // These tell the BattleDataHandler, and send nothing.
    void ListenToBattle(std::int64_t battleId, int lineIndex);
    void ListenToBattleAllLines(std::int64_t battleId);
    void ClearPreviousMoveRequestId();

    // The player's flag falls at once, unannounced.
    void ClaimSkirmishEnergy();
    void ClaimBossEventSkirmishEnergy(std::int64_t battleId);
    void ClaimTournamentSkirmishEnergy(std::int64_t battleId);

    void UseEmoji(std::int64_t battleId, int lineIndex, std::uint64_t skinId);

private:
    template <class Message>
    bool Roll(int multiplier, int line, std::int64_t battleId, bool isAuto, RollSlotType forcedMove,
              bool forEnergyOffer, Callback<bool> answered);
    bool CanPay(int energy) const;
    bool IsLineOpen(std::int64_t battleId, int line) const;
    void SpendEnergy(int energy);
    void SendMove(NetworkMessage move, Callback<bool> answered, Changed changed);
};

}  // namespace Velmora
