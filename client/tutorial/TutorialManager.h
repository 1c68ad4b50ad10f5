#pragma once
#include "framework/ui/tutorial/TutorialManager.h"

namespace Velmora {

// The game's tutorials. From its waking it is a service under this type too, and stops on StopTutorialEventData.
class TutorialManager : public Tessane::TutorialManager {
public:
    // Also when none runs: switches all covers off, and raises TutorialStoppedEventData.
    void StopTutorial() override;

    // While a tutorial runs: whether its step's index is below `stepMin` and above `stepMax`. A negative one always is.
    bool ShouldBeHidden(int stepMin, int stepMax) const;

protected:
    void OnWake() override;
};

}  // namespace Velmora
