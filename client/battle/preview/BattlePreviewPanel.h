#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/BattleData.h"

namespace Velmora {

class BattleChampionAndTankInfo;
class BattleLineGroups;
class BattleLineSlot;
class BattlePreviewBackgroundController;
class BattlePreviewHeader;

// The lines of one battle. One of other guilds is observed from Setup until Close.
class BattlePreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
        bool AddObserver = false;  // for a battle of other guilds
        bool IsPreview = false;    // opened from the season's schedule: over that screen, and without the bottom menu
    };
    PanelType Type() const override { return PanelType::BattlePreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void RequestRefreshedData() override;
    bool ShouldPlayMusic() const override;

    void OnMySlotEnteredViewport(bool entered);

protected:
    void OnEnable() override;

private:
    std::shared_ptr<const Bridge::Battle> ShownBattle() const;  // null while it is not known
    void Redraw();
    void LiftCover(bool atOnce);
    void HideArrows();

    Ref<BattleLineGroups> _lines = Field("_lines");
    Ref<BattlePreviewHeader> _header = Field("_header");
    Ref<BattleChampionAndTankInfo> _info = Field("_info");
    Ref<BattlePreviewBackgroundController> _backgroundController = Field("_backgroundController", Optional);
    Ref<MultiSwitch> _isPreviewSwitch = Field("_isPreviewSwitch"), _loading = Field("_loading");
    Ref<SceneObject> _topArrow = Field("_topArrow"), _bottomArrow = Field("_bottomArrow");

    Config _config;
    Ref<BattleLineSlot> _myLineSlot;
    std::vector<BattleData> _dataUpdates;  // since the last redraw
    EventThrottler _throttler;
    Latest _lifting;
};

}  // namespace Velmora
