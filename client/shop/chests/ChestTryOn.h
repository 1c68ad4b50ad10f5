#pragma once
#include "client/shop/chests/ChestFeaturedItem.h"
#include "game/model/catalogue/StaticChests.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

class HeroRenderer;
class SkarrowDataLoader;

// The player's own hero in a chest's featured items, one of each type. Where one is taken off, the hero's own comes
// back.
class ChestTryOn : public Component {
public:
    void Setup(const Bridge::StaticChest* chest);  // with the first of each type on

    Bridge::PlayerSkin GetSkin() const;
    Bridge::PlayerMount GetMount() const;

private:
    void OnItemSelected(ChestFeaturedItem& item);
    Routine UpdateHeroAfterLoading();
    void UpdateHero();
    bool IsSelected(const ChestFeaturedItem::Item& item) const;
    std::optional<std::uint64_t> SelectedOf(SkinType type) const;

    std::vector<Ref<ChestFeaturedItem>> _featuredItems = Field("_featuredItems");
    // A product has one of the two.
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);

    Bridge::PlayerSkin _playerSkin;
    std::vector<ChestFeaturedItem::Item> _selectedSkins;
    Latest _updateHeroCor;
};

}  // namespace Velmora
