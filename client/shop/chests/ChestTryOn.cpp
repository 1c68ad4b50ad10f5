/*
 * Dresses the player's hero in the items that a chest features, and lets the player put them on
 * and take them off. Setup reads the hero's own skin, puts on the first item of each type and
 * fills the places; a tap then comes in through OnItemSelected. Both work on _selectedSkins, which
 * never holds a null or two items of one type. GetSkin and GetMount lay that list over the
 * player's own look, and UpdateHero passes the result to the figure.
 */
#include "client/shop/chests/ChestTryOn.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<ChestTryOn> registered;

void ChestTryOn::Setup(const Bridge::StaticChest* chest) {
    const Bridge::Root& data = *GameServices::Data();
    _playerSkin = GameServices::GetService<HeroLooks>()->GetSkin(data.Player.Id.Value);

    std::vector<ChestFeaturedItem::Item> items;
    if (chest)
        for (const std::uint64_t id : chest->FeaturedItems) items.push_back(data.StaticSkins.Get(id));
    // Has to be empty before the loop, since SelectedOf searches this same list to tell whether a
    // type is taken. Of two featured hairs, only the first goes on.
    _selectedSkins.clear();
    for (const auto& item : items)
        if (item && !SelectedOf(item->Type.Value)) _selectedSkins.push_back(item);

    // Brings the list to the number of places: with five places, three items gain two nulls, and
    // the last two places are set up with null.
    items.resize(_featuredItems.size());
    for (std::size_t place = 0; place < items.size(); ++place)
        _featuredItems[place]->Setup(items[place], IsSelected(items[place]), Late(&ChestTryOn::OnItemSelected));
    UpdateHero();
}

Bridge::PlayerSkin ChestTryOn::GetSkin() const {
    const auto worn = [this](SkinType type) { return SelectedOf(type).value_or(_playerSkin.GetSkinId(type)); };
    using enum SkinType;
    // The values go by position, so their order must stay the one that PlayerSkin takes. Gender is
    // no item and remains the player's own.
    return {worn(SkinColor), worn(Hair), worn(FaceAdd), worn(Eyes), worn(Armor), worn(Weapon), _playerSkin.Gender};
}

Bridge::PlayerMount ChestTryOn::GetMount() const {
    if (const auto id = SelectedOf(SkinType::Mount)) return {*id, Bridge::PlayerMount::NeverExpires};
    return GameServices::GetService<HeroLooks>()->GetMount(GameServices::Data()->Player.Id.Value,
                                                           GameServices::GetCurrentTimestamp());
}

void ChestTryOn::OnItemSelected(ChestFeaturedItem& item) {
    const ChestFeaturedItem::Item chosen = item.Skin();
    if (!chosen) return;
    // Asked before the erase, which takes off whatever is worn of that type, the chosen item
    // included. So a tap on a worn item takes it off, and a tap on another of its type swaps the
    // two.
    const bool wasSelected = IsSelected(chosen);
    std::erase_if(_selectedSkins, [&](const auto& worn) { return worn->Type.Value == chosen->Type.Value; });
    if (!wasSelected) _selectedSkins.push_back(chosen);
    for (const auto& place : _featuredItems) place->ChangeSelectedState(IsSelected(place->Skin()));
    RunUntilDisabled(_updateHeroCor, UpdateHeroAfterLoading());
}

Routine ChestTryOn::UpdateHeroAfterLoading() {
    // Lets a load that is under way finish first. The look is read after the wait, so it includes
    // the taps made meanwhile.
    co_await Until([this] { return !_heroRenderer || !_heroRenderer->IsLoading(); });
    UpdateHero();
}

void ChestTryOn::UpdateHero() {
    constexpr std::int64_t Nobody = 0;  // the figure must not follow the player's own look
    if (_heroRenderer) _heroRenderer->Setup(GetSkin(), GetMount(), Nobody);
    if (_skarrowDataLoader) _skarrowDataLoader->Load(GetSkin(), Nobody, RenderContext::GeneralView);
}

bool ChestTryOn::IsSelected(const ChestFeaturedItem::Item& item) const {
    return std::ranges::find(_selectedSkins, item) != _selectedSkins.end();
}

std::optional<std::uint64_t> ChestTryOn::SelectedOf(SkinType type) const {
    for (const auto& skin : _selectedSkins)
        if (skin->Type.Value == type) return skin->Id.Value;
    return {};
}

}  // namespace Velmora
