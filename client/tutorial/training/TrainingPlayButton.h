#pragma once
#include "client/battle/roll/PlayButton.h"
#include "client/tutorial/training/TrainingData.h"

namespace Velmora {

// The roll button of a training. It tells the server which step it is, and offers no energy.
class TrainingPlayButton : public PlayButton {
public:
    void Setup(std::optional<std::int64_t> battleId);
    std::shared_ptr<TrainingData> Data() const;  // or null

    std::optional<int> ForceCritAttack;  // sent in place of the training's step, with the next roll only

protected:
    bool Run() override;
    RollResultEventData ResultOf(const Bridge::BattleMove& move) const override;

private:
    bool CanPlay() const;
    void OnRollSuccess(const std::shared_ptr<TrainingData>& data);

    Event<> _onRollSuccessEvent = Field("_onRollSuccessEvent");  // the server has accepted a roll
};

}  // namespace Velmora
