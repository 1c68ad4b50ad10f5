#pragma once
#include "client/tutorial/training/TrainingData.h"
#include "engine/scene/Component.h"

namespace Velmora {

// The server knows nobody in a training. This writes made-up players into its answers: whom a crit hits, and who may
// get a gift.
class TrainingBehaviour : public Component {
public:
    void Setup(std::shared_ptr<const TrainingData> data) { _data = std::move(data); }

protected:
    void OnEnable() override;

private:
    void ChooseOpponent();
    void ChooseReceivers();

    std::shared_ptr<const TrainingData> _data;
};

}  // namespace Velmora
