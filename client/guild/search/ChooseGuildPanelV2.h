#pragma once
#include "client/guild/search/GuildSearchPanel.h"
#include "client/guild/search/GuildSlot.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The search as the first screen of a player who has never had a guild. The tutorial explains its first row.
class ChooseGuildPanelV2 : public GuildSearchPanel {
public:
    PanelType Type() const override { return PanelType::ChooseGuildPanelV2; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    bool WaitForSetup() const { return IsLoading(); }  // the search is neither answered nor refused
    // Lifts the first row, opens its tooltips and lays the legend over it. After a redraw it goes on with the new first
    // row. False: there is no row to explain.
    bool ShowGuildSlotTooltipsLegend();
    void DisableGuildSlotTooltipsLegend();

private:
    void SetupSlot(GuildSlot& slot, std::int64_t guildId, int index) override;
    void OnListed(int count) override;
    void OnSearch(const std::string& text) override;
    Routine ExplainFirstSlot();
    void HideLegend();

    Ref<MultiSwitch> _showRecommendedSwitch = Field("_showRecommendedSwitch");
    Ref<MultiSwitch> _guildSlotTooltipsLegendSwitch = Field("_guildSlotTooltipsLegendSwitch");
    Ref<SceneObject> _guildSlotTooltipsLegendRect = Field("_guildSlotTooltipsLegendRect");

    bool _showRecommendedGuilds = true;
    Ref<GuildSlot> _firstSlot;
    Latest _explaining;
};

}  // namespace Velmora
