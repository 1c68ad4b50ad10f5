#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {
namespace {

// Lets the canvas of a speech lift it while the tutorial waits for a tap. It says where to tap, so it must not be
// dimmed with everything that takes no taps.
class TutorialSpeech : public Component {
    void OnEnable() override {
        Listen<TutorialStepChangedDataSet>(&TutorialSpeech::Refresh);
        Listen<TutorialStoppedEventData>(&TutorialSpeech::Refresh);
        Refresh();
    }

    void Refresh() {
        const auto tutorials = GameServices::TryGetService<TutorialManager>();
        _canvas->OverrideSorting = tutorials && tutorials->IsAnyTutorialActive() && !tutorials->TutorialTag().empty();
    }

    Ref<Canvas> _canvas = Field("_canvas", SameObject);
};

const Registered<TutorialSpeech> registered;

}  // namespace
}  // namespace Velmora
