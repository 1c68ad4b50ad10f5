/*
 * Shows one chest of the season with an icon, a badge and a countdown, and opens its preview on a
 * tap. Setup keeps just the chest's id, and OnClick looks the chest up by it in the data of that
 * moment, so Setup has to come first.
 */
#include "client/shop/chests/ChestSlot.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shop/chests/ChestPreviewPanel.h"
#include "client/shop/chests/ChestRules.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<ChestSlot> registered{{"OnClick", &ChestSlot::OnClick}};

void ChestSlot::Setup(const Bridge::SeasonChest& chest, Callback<> onChestTimeEnd) {
    _chestId = chest.Id.Value;
    const Bridge::Root& data = *GameServices::Data();
    const auto listed = data.StaticChests.GetChest(_chestId);
    // An event chest takes keys whatever its entry says. The badge also needs at least one key
    // that counts for this chest.
    const bool takesKeys = chest.CanBeOpenedForKeys() || (listed && listed->IsEventChest());
    _badge->SetState(takesKeys && KeysFor(data, listed.get(), &chest) > 0);

    // Id 0 means no icon. It covers a chest that the catalogue lacks, and the icon's object is
    // then turned off.
    const std::uint64_t iconId = listed ? listed->ShopPreviewId.Value : 0;
    _icon->Setup(iconId);
    _icon->Object().SetActive(iconId != 0);
    _timer->SetTimer(GameServices::GetCurrentTimestamp, chest.EndTimestamp.Value, std::move(onChestTimeEnd));
}

void ChestSlot::OnClick() {
    PanelsManager::Show(PanelType::ChestPreviewPanel,
                        ChestPreviewPanel::Config{GameServices::Data()->Season.Chests.Find(_chestId)});
}

}  // namespace Velmora
