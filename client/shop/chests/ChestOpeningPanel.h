#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/chests/ChestLoaders.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/rewards/ChestResult.h"

namespace Velmora {

class ItemSlot;
class NewLegendaryItemPopup;

// A chest falls, opens and gives its rewards. The screen is shown before the server has answered, and sends nothing.
class ChestOpeningPanel : public GamePanel {
public:
    struct Config {
        CatalogueChest Chest;
    };
    PanelType Type() const override { return PanelType::ChestOpeningPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;  // not while the chest opens: nobody would see what is in it
    void RequestRefreshedData() override;

    // The two moments of a place's clip.
    void ShowNextReward() {
        _mayShowNext = true;
        _opening.Stop();
    }
    void OnRewardAnimationEnd() { --_animationsToFinish; }

protected:
    void OnEnable() override;

private:
    void OnChestResult();
    void SetupRewards(ItemConfigs rewards, std::uint64_t energyFromDuplicates);
    void OnChestLoaded(AnimatedChest& model);
    void OnChestOpen();
    Routine Reveal();
    Routine ShowRewards();
    Routine PresentNewItems();
    std::vector<std::uint64_t> GetNewLegendaryItems() const;
    bool IsMultiple() const { return _rewards.size() > 1; }

    Ref<MultiSwitch> _tapToContinue = Field("_tapToContinue");
    std::vector<Ref<ItemSlot>> _items = Field("_items");
    Ref<MultiSwitch> _duplicatesSwitch = Field("_duplicatesSwitch");
    Ref<TextSetter> _energyFromDuplicates = Field("_energyFromDuplicates");
    Ref<AnimatedChestLoader> _chestLoader = Field("_chestLoader");
    Ref<NewLegendaryItemPopup> _newLegendaryItemPopup = Field("newLegendaryItemPopup");
    Ref<PlayAudio> _openChestSound = Field("_openChestSound"), _openChestX10Sound = Field("_openChestX10Sound");
    Ref<PlayAudio> _chestFallingSound = Field("_chestFallingSound");

    ItemConfigs _rewards;
    Latest _reveal;
    Latest _opening;  // until the first reward is out
    // What the reveal waits for.
    bool _isChestOpen = false, _mayShowNext = false;
    int _animationsToFinish = 0;
};

}  // namespace Velmora
