/*
 * Starts a tutorial of one step that blocks input and shows its marker, and tells the manager to
 * wait when that step starts.
 */
#include "engine/content/Registered.h"
#include "tests/framework/ui/tutorial/SampleTutorial.h"

namespace Tessane {
namespace {

class TutorialSection : public Component {
    void OnStart() override {
        const auto tutorial = std::make_shared<SampleTutorial>();
        TutorialStep& step = tutorial->AddStep();
        step.Tag = "lifted";
        step.BlockInput = step.ShowMarker = true;
        // Copies the reference, so the action does not need this component.
        step.OnStart = [manager = _manager] { manager->SetShouldWait(true); };
        _manager->StartTutorial(tutorial);
    }

    Ref<TutorialManager> _manager = Field("_manager", SameObject);
};

const Registered<TutorialSection> registered;

}  // namespace
}  // namespace Tessane
