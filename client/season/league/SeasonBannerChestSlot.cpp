#include "client/season/league/SeasonBannerChestSlot.h"

#include "client/season/SeasonHeader.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/chests/ChestPreviewPanel.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<SeasonBannerChestSlot> registered{
    {"OnClickOpenChest", &SeasonBannerChestSlot::OnClickOpenChest}};
static const Registered<SeasonBannerChestSlotLoader> registeredLoader;

void SeasonBannerChestSlot::Setup(std::shared_ptr<const Bridge::SeasonChest> seasonChest) {
    _seasonChest = std::move(seasonChest);
    _header->Refresh();
}

void SeasonBannerChestSlot::OnClickOpenChest() {
    if (_seasonChest)
        PanelsManager::Show(PanelType::ChestPreviewPanel, ChestPreviewPanel::Config{.Chest = _seasonChest});
}

}  // namespace Velmora
