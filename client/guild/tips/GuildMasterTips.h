#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Darkens the screen around a window, which each tap moves on to the next thing to be explained. The chat's tips derive
// from it. Their templates use Widgets/TipsWindow.
class GuildMasterTips : public GamePanel {
public:
    struct Config {
        std::vector<Vector2> CutoutPositions = {};  // on the screen, by step; steps count from 1
        Callback<> OnFinished = {};
    };
    PanelType Type() const override { return PanelType::GuildMasterTips; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void NextStep();

private:
    Ref<MultiSwitch> _tipsStepSwitch = Field("_tipsStepSwitch", Optional);  // 0 when it is done
    Ref<SceneObject> _cutout = Field("_cutout");
    // The background lies below the cutout, but must not move with it.
    Ref<SceneObject> _background = Field("_background"), _bgPositioner = Field("_bgPositioner");
    int _steps = Field("_steps", 1);

    Config _config;
    int _step = 0;
};

}  // namespace Velmora
