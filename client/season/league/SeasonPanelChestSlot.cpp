#include "client/season/league/SeasonPanelChestSlot.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shop/chests/ChestPreviewPanel.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<SeasonPanelChestSlot> registered{{"OnClick", &SeasonPanelChestSlot::OnClick}};

void SeasonPanelChestSlot::Setup(std::shared_ptr<const Bridge::SeasonChest> chest, Callback<> onChestEnded) {
    _chest = std::move(chest);
    const auto known = _chest ? GameServices::Data()->StaticChests.GetChest(_chest->Id.Value) : nullptr;
    _image->Setup(known ? known->SeasonChestBackground.Value : 0);
    if (_chest)
        _timer->SetTimer(GameServices::GetCurrentTimestamp, _chest->EndTimestamp.Value, std::move(onChestEnded));
    else
        _timer->StopAndHideTimer();
}

void SeasonPanelChestSlot::OnClick() {
    PanelsManager::Show(PanelType::ChestPreviewPanel, ChestPreviewPanel::Config{.Chest = _chest});
}

}  // namespace Velmora
