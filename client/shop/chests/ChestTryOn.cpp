#include "client/shop/chests/ChestTryOn.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<ChestTryOn> registered;

void ChestTryOn::Setup(const Bridge::StaticChest* chest) {
    const Bridge::Root& data = *GameServices::Data();
    _playerSkin = GameServices::GetService<HeroLooks>()->GetSkin(data.Player.Id.Value);

    _selectedSkins.clear();
    if (chest)
        for (const std::uint64_t id : chest->FeaturedItems) _selectedSkins.push_back(data.StaticSkins.Get(id));
    for (std::size_t place = 0; place < _featuredItems.size(); ++place)
        _featuredItems[place]->Setup(place < _selectedSkins.size() ? _selectedSkins[place] : nullptr,
                                     /*isSelected=*/true, Late(&ChestTryOn::OnItemSelected));
    std::erase(_selectedSkins, nullptr);
    UpdateHero();
}

Bridge::PlayerSkin ChestTryOn::GetSkin() const {
    const auto worn = [this](SkinType type) { return SelectedOf(type).value_or(_playerSkin.GetSkinId(type)); };
    using enum SkinType;
    return {worn(SkinColor), worn(Hair), worn(FaceAdd), worn(Eyes), worn(Armor), worn(Weapon), _playerSkin.Gender};
}

Bridge::PlayerMount ChestTryOn::GetMount() const {
    if (const auto id = SelectedOf(SkinType::Mount)) return {*id, Bridge::PlayerMount::NeverExpires};
    return GameServices::GetService<HeroLooks>()->GetMount(GameServices::Data()->Player.Id.Value,
                                                           GameServices::GetCurrentTimestamp());
}

void ChestTryOn::OnItemSelected(ChestFeaturedItem& item) {
    if (!item.Skin()) return;
    const bool wasSelected = std::erase(_selectedSkins, item.Skin()) > 0;
    if (!wasSelected) _selectedSkins.push_back(item.Skin());
    item.ChangeSelectedState(!wasSelected);
    RunUntilDisabled(_updateHeroCor, UpdateHeroAfterLoading());
}

Routine ChestTryOn::UpdateHeroAfterLoading() {
    co_await Until([this] { return !_heroRenderer || !_heroRenderer->IsLoading(); });
    UpdateHero();
}

void ChestTryOn::UpdateHero() {
    constexpr std::int64_t Nobody = 0;  // the figure must not follow the player's own look
    if (_heroRenderer) _heroRenderer->Setup(GetSkin(), GetMount(), Nobody);
    if (_skarrowDataLoader) _skarrowDataLoader->Load(GetSkin(), Nobody, RenderContext::GeneralView);
}

std::optional<std::uint64_t> ChestTryOn::SelectedOf(SkinType type) const {
    for (const auto& skin : _selectedSkins)
        if (skin->Type.Value == type) return skin->Id.Value;
    return {};
}

}  // namespace Velmora
