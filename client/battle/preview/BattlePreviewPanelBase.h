#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/BattleData.h"

#include <span>

namespace Velmora {

class BattlePreviewHeader;

// A screen with the lines of one battle. A battle of other guilds is observed while the screen is on.
class BattlePreviewPanelBase : public GamePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
        bool AddObserver = false;  // for a battle of other guilds
        bool IsPreview = false;    // opened from a schedule: over that screen, and without the bottom menu
    };
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    std::int64_t BattleId() const { return _config.BattleId; }

protected:
    void OnEnable() override;
    void OnDisable() override;

    // `battle` is null while it is not known. `updates` are those since the last call.
    virtual void ShowBattle(const std::shared_ptr<const Bridge::Battle>& battle,
                            std::span<const BattleData> updates) = 0;

    void Redraw();
    const Config& Shown() const { return _config; }
    std::shared_ptr<const Bridge::Battle> ShownBattle() const;
    bool IsBattleLoaded() const;  // with all its lines

    Ref<MultiSwitch> _loading = Field("_loading");

private:
    void AskForBattle(Callback<bool> onFinish = {});  // answers whether the battle is gone; the screen closes then
    void OnBattleLog();

    Ref<BattlePreviewHeader> _header = Field("_header");
    Ref<MultiSwitch> _isPreviewSwitch = Field("_isPreviewSwitch");

    Config _config;
    bool _isBattleShown = false;
    std::vector<BattleData> _dataUpdates;
    EventThrottler _throttler;
};

}  // namespace Velmora
