#pragma once
#include "framework/ui/tutorial/TutorialManager.h"

namespace Velmora {

// The game's tutorials. From its waking it is a service under this type too, and stops on StopTutorialEventData.
class TutorialManager : public Tessane::TutorialManager {
public:
    // Also when none runs: switches all covers off, and raises TutorialStoppedEventData.
    void StopTutorial() override;

protected:
    void OnWake() override;
};

}  // namespace Velmora
