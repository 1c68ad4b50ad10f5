#pragma once
#include "client/shell/panels/GamePanel.h"
#include "engine/motion/Curve.h"

namespace Engine {
class ScrollRect;
}
namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

class BattleChampionAndTankInfo;
class BattleLineGroups;
class BattlePreviewBackgroundController;
class BattlePreviewHeader;
struct TrainingData;

// All lines of the battle that the tutorial has made up. It asks the server for nothing.
class TrainingPreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
    };
    PanelType Type() const override { return PanelType::TrainingPreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    // For the tutorial.
    void Bump(int times);           // pulses the header
    void ScrollUp(float duration);  // from the first line to the last; the player cannot scroll afterwards
    void AddCanvasToOutpost();      // lifts the line of the skirmish above the dark ground of a speech
    void RemoveCanvasToOutpost();

private:
    void ShowTimeLeft(const std::shared_ptr<TrainingData>& training);
    Routine Scroll(float duration);

    Ref<ScrollRect> _scroll = Field("_scroll");
    Ref<BattleLineGroups> _lines = Field("_lines");  // of TrainingLineSlots
    Ref<BattlePreviewHeader> _header = Field("_header");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");  // the header's
    Ref<BattleChampionAndTankInfo> _info = Field("_info");
    Ref<BattlePreviewBackgroundController> _backgroundController = Field("_backgroundController", Optional);
    Curve _curve = Field("_curve");
    Ref<SceneObject> _headerRect = Field("_headerRect");

    Latest _scrolling;
};

}  // namespace Velmora
