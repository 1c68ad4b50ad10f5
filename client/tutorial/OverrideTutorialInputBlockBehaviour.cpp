/*
 * When a step change is announced, the component looks up the current step number in its list. A
 * match puts a canvas on the configured object and applies the configured data to it, and a
 * mismatch destroys that canvas. The spawned canvas is the only state kept between events, so
 * consecutive listed steps share one.
 */
#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"
#include "framework/ui/tutorial/TutorialTag.h"

#include <algorithm>

namespace Velmora {

// Lifts an object above the tutorial's blocker during the listed steps. These are numbers, not indices.
class OverrideTutorialInputBlockBehaviour : public Component {
public:
    enum class Mode { OnSpecificTutorialSteps };
    friend constexpr std::string_view NamesOf(Mode) { return "OnSpecificTutorialSteps"; }

private:
    void OnEnable() override { Listen<TutorialStepChangedDataSet>(&OverrideTutorialInputBlockBehaviour::OnEvent); }

    void OnEvent() {
        if (_mode != Mode::OnSpecificTutorialSteps) return;
        const auto tutorials = GameServices::TryGetService<TutorialManager>();
        // Without a manager the number is -1, which the manager also gives when no tutorial runs.
        if (std::ranges::count(_steps, tutorials ? tutorials->GetCurrentStepNo() : -1) > 0) {
            if (!_spawnedCanvas) _spawnedCanvas = &_canvasRoot->Add<Canvas>();
            _canvasData.ApplyTo(*_spawnedCanvas);
        } else if (_spawnedCanvas) {
            // The reference is emptied first, so the next listed step adds a new canvas.
            std::exchange(_spawnedCanvas, {})->DestroyComponent();
        }
    }

    Mode _mode = Field("_mode", Mode::OnSpecificTutorialSteps);
    Ref<SceneObject> _canvasRoot = Field("_canvasRoot");
    TutorialCanvasData _canvasData = Field("_canvasData");
    std::vector<int> _steps = Field("_steps");

    Ref<Canvas> _spawnedCanvas;
};

static const Registered<OverrideTutorialInputBlockBehaviour> registered;

}  // namespace Velmora
