#pragma once
#include "client/tutorial/training/TrainingData.h"

namespace Velmora {

// Makes up the attacks in a training's skirmish, for all fighters except the player. The team that is behind hits
// harder, and in the last seconds the own team pulls ahead. It knows no clock: whoever gets an attack lands it at its
// time.
class SkirmishSimulation {
public:
    struct ScheduledAttack {
        std::int64_t Id = 0, Score = 0, Timestamp = 0;
    };
    using Attacks = std::vector<ScheduledAttack>;

    static constexpr std::int64_t LastAttacksSeconds = 15;

    // The training has a skirmish, and outlives this.
    SkirmishSimulation(TrainingData& data, std::int64_t playerId) : _data(data), _playerId(playerId) {}

    std::int64_t FinalPhaseTimestamp(std::int64_t now) const;

    Attacks Refresh(std::int64_t now);  // at most one for each team
    static float SecondsToNextRefresh();
    Attacks FinalPhase(std::int64_t now);  // enough to win, whatever the player does

    // Answers the new teams; nothing for an opponent's attack in the final phase, which scores nothing.
    std::optional<BattleData::FullTeams> Land(const ScheduledAttack& attack, std::int64_t now);

private:
    std::int64_t OwnScore() const;  // these two with what is still to land
    std::int64_t EnemyScore() const;
    std::vector<std::int64_t> FreeFighters(const BattleData::Team& team, const Attacks& pending) const;
    std::int64_t RandomPlayer(const BattleData::Team& team, const Attacks& pending) const;  // 0 when nobody is free

    TrainingData& _data;
    std::int64_t _playerId;
    Attacks _scheduledAttack1, _scheduledAttack2;
};

}  // namespace Velmora
