/*
 * Fills a panel with all that one chest can give: a scrolled list for each kind of reward, and a
 * text with a switch for each quality's chance. Setup closes the tooltip, rebuilds the four lists
 * through SetupItems and then writes the chances, so a panel that is set up again starts from the
 * new chest alone.
 */
#include "client/shop/chests/ChestRewardsPreview.h"

#include "client/shell/rewards/ItemSlot.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticChests.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

namespace {

const Registered<ChestRewardsPreview> registered{{"OpenTooltip", &ChestRewardsPreview::OpenTooltip},
                                                 {"CloseTooltip", &ChestRewardsPreview::CloseTooltip}};

// Each number makes one config of that kind, with `rest` behind it.
template <class Kind>
void SetupItems(ScrolledSlots& slots, const Array<std::uint64_t>& numbers, auto... rest) {
    slots.RebuildSlots(static_cast<int>(numbers.Size()), [&](ItemSlot& slot, int index) {
        // The config lives only for this turn of the loop, so a slot must not keep the pointer
        // that it gets.
        const Kind item(numbers[index], rest...);
        slot.Setup(&item);
    });
}

}  // namespace

void ChestRewardsPreview::Setup(const PanelConfig& config, int /*tabIndex*/) {
    CloseTooltip();
    // Stands in when the config carries no chest. It is declared here because `chest` may refer to
    // it until the end of Setup.
    const Bridge::StaticChest none;
    const auto& own = config.As<Config>().Chest;
    const Bridge::StaticChest& chest = own ? *own : none;
    SetupItems<SkinItemConfig>(*_skinSlots, chest.SkinRewards, 1);
    SetupItems<GemItemConfig>(*_gemSlots, chest.GemRewards);
    SetupItems<XpItemConfig>(*_xpSlots, chest.XpRewards);
    SetupItems<EnergyItemConfig>(*_energySlots, chest.EnergyRewards);

    for (std::size_t quality = 0; quality < _chances.size(); ++quality) {
        // A quality past the end of the chest's list counts as 0: with two chances listed, the
        // third and fourth rows get 0 and their switches go off.
        const float chance = quality < chest.Chances.Size() ? chest.Chances[quality] : 0;
        _chances[quality].Text->SetText(chance);
        _chances[quality].Switch->SetState(chance > 0);
    }
}

}  // namespace Velmora
