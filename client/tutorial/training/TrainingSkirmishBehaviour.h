#pragma once
#include "client/tutorial/training/SkirmishSimulation.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Plays a training's skirmish by the game's clock. While it is switched off nobody plans an attack, but those that are
// under way still land.
class TrainingSkirmishBehaviour : public Component {
public:
    using UpdateScore = Callback<const BattleData::FullTeams&>;

    // Does nothing more until the skirmish has started: call it again then.
    void Setup(std::shared_ptr<TrainingData> data, UpdateScore updateScore);

private:
    Routine Refresh();
    Routine FinalPhase();
    void Schedule(const SkirmishSimulation::Attacks& attacks);
    Routine Land(std::shared_ptr<TrainingData> data, SkirmishSimulation::ScheduledAttack attack);

    std::shared_ptr<TrainingData> _data;
    UpdateScore _updateScore;
    std::optional<SkirmishSimulation> _simulation;  // of _data
    Latest _refresh, _finalPhase;
};

}  // namespace Velmora
