#pragma once
#include "game/runtime/actions/GameActions.h"

namespace Velmora {

enum class RollSlotType;

// A roll on a line. It costs `Multiplier` energy, which is taken at once.
struct DiceRoll {
    std::int64_t BattleId = 0;
    int Line = 0;
    int Multiplier = 1;
    bool IsAuto = false;
    bool ForEnergyOffer = false;  // needs and takes no energy: the server answers it with an offer
    RollSlotType ForcedMove{};    // for developers
};

// What the player does in a battle; Bridge::GuildBattleActions knows its rules. Nothing here blocks the player's input.
class GameActions::BattleActions final : public Actions {
public:
    using Actions::Actions;

    // False, without calling back, if the energy is short, the battle is not known, or the line's time is up.
    bool BattleRollDices(const DiceRoll& roll, Callback<> onSuccess = {}, Callback<> onError = {});
    bool TournamentBattleRollDices(const DiceRoll& roll, Callback<> onSuccess = {}, Callback<> onError = {});
    bool BossEventRollDices(const DiceRoll& roll, Callback<> onSuccess = {}, Callback<> onError = {});
    // Needs the energy only.
    bool TrainingRollDices(int multiplier, std::int64_t battleNo, int stepNo, Callback<> onSuccess = {},
                           Callback<> onError = {});

    // An observer gets the pushes of a battle between other guilds.
    void GetBattle(std::int64_t battleId, bool addObserver, Callback<Verdict> onFinish = {});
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
    bool Roll(const DiceRoll& roll, Callback<Verdict> answered);
    bool CanPay(int energy) const;
    bool IsLineOpen(std::int64_t battleId, int line) const;
    void SpendEnergy(int energy);
    void SendMove(NetworkMessage move, Callback<Verdict> answered, Changed changed);
};

}  // namespace Velmora
