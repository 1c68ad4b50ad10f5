#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/chests/ChestRules.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

class AssetImageLoader;
class ChestLoader;
class ChestTryOn;
class Qmark;

// One chest, what it features and what it costs, with the buttons that open it. It closes when the chest's time ends.
class ChestPreviewPanel : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const Bridge::SeasonChest> Chest;
    };
    PanelType Type() const override { return PanelType::ChestPreviewPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    void OnClickX1() { OpenChest(1, /*usingKey=*/false); }
    void OnClickX10() { OpenChest(ManyChests, /*usingKey=*/false); }
    void OnClickFree() { OpenForFree(1); }
    void OnClickFreeX10() { OpenForFree(ManyChests); }
    void OpenChest(int amount, bool usingKey);
    void ShowRewardsPreview();
    std::int64_t GetKeysAmount() const;

protected:
    void OnEnable() override;

private:
    void SetupCurrencyIcons();
    void SetPrices();
    void RefreshForFreeState();
    void OpenForFree(int amount);

    bool IsEventChest() const;
    std::optional<std::uint64_t> EventKeyIcon() const;               // none unless an event chest names its key
    std::shared_ptr<const Bridge::SeasonChest> ListedEntry() const;  // null while the chest is not on offer

    Ref<TextSetter> _priceX1 = Field("_priceX1"), _priceX10 = Field("_priceX10"),
                    _normalPriceX10 = Field("_normalPriceX10");
    Ref<ChestTryOn> _tryOn = Field("_tryOn");
    Ref<AssetImageLoader> _backgroundLoader = Field("_backgroundLoader");
    Ref<AssetImageLoader> _heroBackgroundLoader = Field("_heroBackgroundLoader");
    Ref<AssetImageLoader> _chestBackgroundLoader = Field("_chestBackgroundLoader");
    Ref<AssetImageLoader> _chestKeyLoader = Field("_chestKeyLoader");
    Ref<ChestLoader> _chestLoader = Field("_chestLoader");
    Ref<MultiSwitch> _forFreeSwitch = Field("_forFreeSwitch"), _forFreeX10Switch = Field("_forFreeX10Switch");
    // The buttons that take gems or an event's keys are dull while the player can't pay, or can open the chest for
    // free.
    Ref<MultiSwitch> _isDullX1Switch = Field("_isDullX1Switch"), _isDullX10Switch = Field("_isDullX10Switch");
    std::vector<Ref<AssetImageLoader>> _forFreeIcons = Field("_forFreeIcons");
    Ref<TextSetter> _freeChestsCount = Field("_freeChestsCount");
    Ref<MultiSwitch> _freeChestsCountSwitch = Field("_freeChestsCountSwitch");
    Ref<GenericTimerBehaviour> _endsInTimer = Field("_endsInTimer");
    Ref<Qmark> _qmark = Field("_qmark");
    std::vector<Ref<AssetImageLoader>> _currencyIcons = Field("_currencyIcons");
    Ref<MultiSwitch> _buttonX10SpriteSwitch = Field("_buttonX10SpriteSwitch");

    std::shared_ptr<const Bridge::SeasonChest> _entry;
    std::shared_ptr<const Bridge::StaticChest> _chest;
    std::int64_t _chestId = 0;
};

}  // namespace Velmora
