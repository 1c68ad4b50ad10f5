// What a player is shown who wants to roll without the energy for it. Times are Unix seconds.
#pragma once
#include <cstdint>
#include <optional>

namespace Velmora {

namespace Bridge {
class Root;
}
class LocalDataManager;
struct ShopProduct;

bool ShouldShowRateUsPopup(const Bridge::Root& data, const LocalDataManager& local,
                           std::optional<std::int64_t> battleId, std::int64_t now);

// Whether the season pass comes before the offer: a draw, with chances that the server tunes. `reachedTiers` are the
// premium tiers with energy that the player has reached.
bool ShouldShowSeasonPassPopup(const Bridge::Root& data, const LocalDataManager& local, const ShopProduct& offer,
                               int reachedTiers, std::int64_t now);
void NoteSeasonPassPopupShown(const Bridge::Root& data, LocalDataManager& local, std::int64_t now);

}  // namespace Velmora
