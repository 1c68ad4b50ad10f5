#pragma once
#include "client/battle/preview/BattlePreviewPanelBase.h"

namespace Velmora {

class BattleChampionAndTankInfo;
class BattleLineGroups;
class BattleLineSlot;
class BattlePreviewBackgroundController;

// The lines of a guild battle, with arrows that point to the player's own.
class BattlePreviewPanel : public BattlePreviewPanelBase {
public:
    PanelType Type() const override { return PanelType::BattlePreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    bool ShouldPlayMusic() const override;

    void OnMySlotEnteredViewport(bool entered);

private:
    void ShowBattle(const std::shared_ptr<const Bridge::Battle>& battle, std::span<const BattleData> updates) override;
    void LiftCover(bool atOnce);
    void HideArrows();

    Ref<BattleLineGroups> _lines = Field("_lines");
    Ref<BattleChampionAndTankInfo> _info = Field("_info");
    Ref<BattlePreviewBackgroundController> _backgroundController = Field("_backgroundController", Optional);
    Ref<SceneObject> _topArrow = Field("_topArrow"), _bottomArrow = Field("_bottomArrow");

    Ref<BattleLineSlot> _myLineSlot;
    Latest _lifting;
};

}  // namespace Velmora
