/*
 * Counts the keys that a player has for a chest, prices an opening and decides whether it can be
 * paid for. Each of the three turns on whether the chest is an event chest, which is paid in a key
 * of its own. They change no state, and CheckOpening relies on the caller to fill in the means.
 */
#include "client/shop/chests/ChestRules.h"

#include "game/model/Root.h"

namespace Velmora {

std::int64_t KeysFor(const Bridge::Root& data, const Bridge::StaticChest* chest, const Bridge::SeasonChest* entry) {
    if (!chest || !chest->IsEventChest()) return data.SkinsInventory.GetAmount(data.StaticSkins, SkinType::ChestKey);
    if (!entry || entry->ChestKey.Value <= 0) return 0;
    const auto owned = data.SkinsInventory.Get(static_cast<std::uint64_t>(entry->ChestKey.Value));
    return owned ? owned->Amount.Value : 0;
}

// Any amount but 1 takes the price of ten.
int PriceOf(const Bridge::StaticChest& chest, int amount) {
    if (!chest.IsEventChest()) return amount == 1 ? chest.Price.Value : chest.PriceX10.Value;
    const auto& price = amount == 1 ? chest.EventPrice : chest.EventPriceX10;
    // Without an event price one chest costs one key, so ten cost 10.
    return price.Present() ? price.Value : amount;
}

ChestRefusal CheckOpening(const Bridge::StaticChest& chest, int amount, bool usingKey, const ChestMeans& means) {
    using enum ChestRefusal;
    // Only an ordinary chest is paid in gems. An event chest goes on to the count of keys even
    // when usingKey is false.
    if (!usingKey && !chest.IsEventChest()) return means.Gems < PriceOf(chest, amount) ? TooFewGems : None;
    if (!means.TakesKeys && !chest.IsEventChest()) return NotForKeys;
    return means.Keys < amount ? TooFewKeys : None;
}

}  // namespace Velmora
