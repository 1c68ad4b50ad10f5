#include "client/shop/chests/ChestPreviewPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shell/widgets/PanelButtons.h"
#include "client/shop/chests/ChestLoaders.h"
#include "client/shop/chests/ChestOpeningPanel.h"
#include "client/shop/chests/ChestRewardsPreview.h"
#include "client/shop/chests/ChestTryOn.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerChests.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<ChestPreviewPanel> registered{{"OnClickX1", &ChestPreviewPanel::OnClickX1},
                                               {"OnClickX10", &ChestPreviewPanel::OnClickX10},
                                               {"OnClickFree", &ChestPreviewPanel::OnClickFree},
                                               {"OnClickFreeX10", &ChestPreviewPanel::OnClickFreeX10},
                                               {"ShowRewardsPreview", &ChestPreviewPanel::ShowRewardsPreview}};

std::optional<std::uint64_t> IconOfOwnedKey(const Bridge::Root& data) {
    for (const auto& owned : data.SkinsInventory.Values())
        if (const auto item = data.StaticSkins.Get(owned->Id); item && item->Type.Value == SkinType::ChestKey)
            return item->GetIconAsset(data.Player.Gender());
    return {};
}

}  // namespace

void ChestPreviewPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _entry = config.As<Config>().Chest;
    _chest = _entry ? GameServices::Data()->StaticChests.GetChest(_entry->Id.Value) : nullptr;
    _chestId = _chest ? _chest->Id.Value : 0;

    _qmark->SetupTag(IsEventChest() ? "Q_EVENT_CHEST_PREVIEW_PANEL" : "Q_CHEST_PREVIEW_PANEL");
    _buttonX10SpriteSwitch->SetState(IsEventChest());
    SetupCurrencyIcons();
    SetPrices();
    for (const auto& loader : {_backgroundLoader, _heroBackgroundLoader})
        loader->Setup(_chest ? _chest->Background2Id.Value : 0);
    _chestBackgroundLoader->Setup(_chest ? _chest->BackgroundId.Value : 0);
    _chestLoader->LoadBundleAsync(_chest);
    RefreshForFreeState();
    _tryOn->Setup(_chest.get());

    const std::int64_t end = _entry ? _entry->EndTimestamp.Value : 0;
    _endsInTimer->SetTimer(GameServices::GetCurrentTimestamp, end);
    CloseAt(end);
}

void ChestPreviewPanel::OnEnable() { Listen<Bridge::SkinsInventory>(&ChestPreviewPanel::RefreshForFreeState); }

void ChestPreviewPanel::SetupCurrencyIcons() {
    for (const auto& icon : _currencyIcons) icon->Setup(EventKeyIcon().value_or(0));
}

void ChestPreviewPanel::SetPrices() {
    const auto price = [this](int amount, std::int64_t times) {
        return _chest ? std::optional(PriceOf(*_chest, amount) * times) : std::nullopt;
    };
    _priceX1->SetText(price(1, 1));
    _priceX10->SetText(price(ManyChests, 1));
    _normalPriceX10->SetText(price(1, ManyChests));
    _normalPriceX10->Object().SetActive(_chest && !IsEventChest());
}

void ChestPreviewPanel::RefreshForFreeState() {
    const auto listed = ListedEntry();
    const bool takesKeys = listed && listed->CanBeOpenedForKeys();
    const std::int64_t keys = GetKeysAmount();
    _freeChestsCountSwitch->SetState(takesKeys || IsEventChest());
    _forFreeSwitch->SetState(takesKeys && keys > 0);
    _forFreeX10Switch->SetState(takesKeys && keys >= ManyChests);
    _isDullX1Switch->SetState(IsEventChest() ? keys < 1 : takesKeys && keys > 0);
    _isDullX10Switch->SetState(IsEventChest() ? keys < ManyChests : takesKeys && keys > 0);
    _freeChestsCount->SetText(keys);

    const auto eventIcon = EventKeyIcon();
    if (const auto icon = eventIcon ? eventIcon : IconOfOwnedKey(*GameServices::Data())) {
        _chestKeyLoader->Setup(*icon);
        for (const auto& loader : _forFreeIcons) loader->Setup(*icon);
    }
}

void ChestPreviewPanel::OpenForFree(int amount) {
    if (const auto listed = ListedEntry(); !listed || listed->CanBeOpenedForKeys())
        OpenChest(amount, /*usingKey=*/true);
}

void ChestPreviewPanel::OpenChest(int amount, bool usingKey) {
    Bridge::Root& data = *GameServices::Data();
    const auto chest = data.StaticChests.GetChest(_chestId);
    if (_chestId == 0 || !chest) return;

    const auto listed = ListedEntry();
    const ChestMeans means{
        .Keys = GetKeysAmount(), .Gems = data.Player.Gems.Value, .TakesKeys = !listed || listed->CanBeOpenedForKeys()};
    switch (CheckOpening(*chest, amount, usingKey, means)) {
        case ChestRefusal::NotForKeys: return;
        case ChestRefusal::TooFewKeys: return ErrorNotifier::ShowAlert("I_NOT_ENOUGH_CHEST_KEYS");
        case ChestRefusal::TooFewGems: return ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
        case ChestRefusal::None: break;
    }
    // With a second tap, while the screen is being made, the player would pay twice and see one opening.
    if (GameServices::GetService<PanelsManager>()->IsLoadingPanel()) return;
    // Both may be left over from a chest whose screen was closed before the answer came.
    data.ChestResult.Claimed = true;
    data.ChestResult.IsRefused = false;
    PanelsManager::Show(PanelType::ChestOpeningPanel, ChestOpeningPanel::Config{chest});
    GameServices::Game()->ShopActions.OpenChest(_chestId, amount, usingKey);
}

void ChestPreviewPanel::ShowRewardsPreview() {
    if (const auto chest = GameServices::Data()->StaticChests.GetChest(_chestId))
        PanelsManager::Show(PanelType::ChestRewardsPreview, ChestRewardsPreview::Config{chest});
    else
        Services::Log().Warning("chest not set", {fmt::format("chest id: {}", _chestId)});
}

std::int64_t ChestPreviewPanel::GetKeysAmount() const {
    return KeysFor(*GameServices::Data(), _chest.get(), _entry.get());
}

bool ChestPreviewPanel::IsEventChest() const { return _chest && _chest->IsEventChest(); }

std::optional<std::uint64_t> ChestPreviewPanel::EventKeyIcon() const {
    if (!IsEventChest() || !_entry->ChestKey.Present()) return {};
    const Bridge::Root& data = *GameServices::Data();
    const auto key = data.StaticSkins.Get(static_cast<std::uint64_t>(_entry->ChestKey.Value));
    return key ? key->GetIconAsset(data.Player.Gender()) : 0;
}

std::shared_ptr<const Bridge::SeasonChest> ChestPreviewPanel::ListedEntry() const {
    for (const auto& entry : GameServices::Game()->PlayerChests().Get())
        if (entry->Id.Value == _chestId) return entry;
    return nullptr;
}

}  // namespace Velmora
