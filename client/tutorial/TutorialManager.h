#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "framework/ui/tutorial/TutorialManager.h"

namespace Velmora {

// The game's tutorials. Once it wakes it is a service under this type too, and it stops on StopTutorialEventData.
class TutorialManager : public Tessane::TutorialManager {
public:
    // Even when no tutorial runs, this ends covers, waits, the speech and a pause of the game's time, and raises
    // TutorialStoppedEventData.
    void StopTutorial() override;
    int GetCurrentStepNo() const override;  // how many numbered steps have begun; -1 without a tutorial

    // Has the portraits made that the tutorial will show. A player without an emotion looks normal.
    void GenerateHeroesImage(const std::vector<std::int64_t>& ids, const std::vector<AvatarEmotion>& emotions);

protected:
    void OnWake() override;
    void OnStepChanged() override;  // saves a numbered step
};

}  // namespace Velmora
