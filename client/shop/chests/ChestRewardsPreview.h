/*
 * Declares a panel that shows the possible rewards of a chest by kind, beside the chance of each
 * quality. The chest comes in through Config, Setup spreads it over the lists and rows, and the
 * tooltip opens and closes apart from that.
 */
#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

#include <array>

namespace Velmora {

namespace Bridge {
class StaticChest;
}

// All that a chest can give, and the chance of each quality.
class ChestRewardsPreview : public GamePanel {
public:
    struct Config {
        // May be null; Setup then shows a default-made chest.
        std::shared_ptr<const Bridge::StaticChest> Chest;
    };
    PanelType Type() const override { return PanelType::ChestRewardsPreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void OpenTooltip() { _chancesTooltip->SetState(true); }
    void CloseTooltip() { _chancesTooltip->SetState(false); }

private:
    struct ChanceRow {
        Ref<TextSetter> Text;
        Ref<MultiSwitch> Switch;
    };
    Ref<ScrolledSlots> _skinSlots = Field("_skinSlots"), _gemSlots = Field("_gemSlots");
    Ref<ScrolledSlots> _xpSlots = Field("_xpSlots"), _energySlots = Field("_energySlots");
    Ref<MultiSwitch> _chancesTooltip = Field("_chancesTooltip");
    // The index of a row is the index in the chest's Chances: 0 common, 1 uncommon, 2 rare, 3
    // artifact. Another order here would put the chances beside the wrong qualities.
    std::array<ChanceRow, 4> _chances{{{Field("_commonChance"), Field("_commonSwitch")},
                                       {Field("_uncommonChance"), Field("_uncommonSwitch")},
                                       {Field("_rareChance"), Field("_rareSwitch")},
                                       {Field("_artifactChance"), Field("_artifactSwitch")}}};
};

}  // namespace Velmora
