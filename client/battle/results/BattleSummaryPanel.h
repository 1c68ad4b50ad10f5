#pragma once
#include "client/battle/GuildPair.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class BattleSummaryChampionAndTankInfo;
class BattleSummaryDetails;
class EnergyItem;
class GemItem;
class XpItem;

// How a battle ended and what it gave. Claiming collects its gift, and the gains fly into the top bar.
class BattleSummaryPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GiftId = 0;
    };
    PanelType Type() const override { return PanelType::BattleSummary; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    void Claim();  // it stays open when the server refuses, unless the gift is gone
    void ShowTooltip() { SetTooltip(true); }
    void CloseTooltip() { SetTooltip(false); }

private:
    void ShowHeader(const Bridge::Gift& gift);
    void ShowTotals(const Bridge::Gift& gift);
    void SetTooltip(bool isShown);

    Ref<BattleSummaryChampionAndTankInfo> _info = Field("_info");
    Ref<BattleSummaryDetails> _details = Field("_details");
    Ref<TextSetter> _skirmishNumber = Field("_skirmishNumber");
    Ref<GuildPair> _guilds = Field("_guilds");
    Ref<MultiSwitch> _isWinSwitch = Field("_isWinSwitch");
    Ref<GemItem> _gemItem = Field("_gemItem");
    Ref<XpItem> _xpItem = Field("_xpItem");
    Ref<EnergyItem> _energyItem = Field("_energyItem");
    Ref<MultiSwitch> _seasonPointsItem = Field("_seasonPointsItem");
    Ref<TextSetter> _seasonPointsAmount = Field("_seasonPointsAmount");
    Ref<MultiSwitch> _tooltipSwitch = Field("_tooltipSwitch");
    Ref<MultiSwitch> _closeTooltipButtonSwitch = Field("_closeTooltipButtonSwitch");

    std::int64_t _giftId = 0;
};

}  // namespace Velmora
