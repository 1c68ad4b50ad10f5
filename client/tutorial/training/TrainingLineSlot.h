#pragma once
#include "client/battle/preview/BattleLineSlot.h"

namespace Velmora {

class TutorialTag;

// One line in the preview of a training. It does not follow the clock: the last line waits for the player.
class TrainingLineSlot : public BattleLineSlot {
public:
    void Setup(const Bridge::Battle& battle, int lineIndex, bool isMyLine, std::int64_t myGuildId, bool isPreview,
               std::span<const BattleData> battleUpdates) override;
    void EnterTraining();

    // If it shows that line, it is lifted above the dark ground of the tutorial's speech, or comes down again.
    void AddCanvas(int outpost);
    void RemoveCanvas(int outpost);

private:
    void UpdateTimer() override {}

    Ref<TutorialTag> _tutorialTag = Field("_tutorialTag");
    Ref<MultiSwitch> _timerSwitch = Field("_timerSwitch");  // on for the line of the skirmish

    Ref<Canvas> _canvas;
};

}  // namespace Velmora
