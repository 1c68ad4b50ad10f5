/*
 * Loads a tournament's home banner as a bundle, with the asset id taken from the tournament's
 * static data.
 */
#include "client/battle/tournament/TournamentBanner.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TournamentBanner> registered;
static const Registered<TournamentBannerLoader> registeredLoader;

void TournamentBannerLoader::Show(const StaticTournamentPointer& tournament, Callback<TournamentBanner&> onLoaded) {
    // No tournament and an asset id of 0 both end here, and onLoaded is then dropped uncalled.
    if (GetFileId(tournament) == 0) return Clear();
    LoadBundleAsync(tournament, std::move(onLoaded));
}

std::uint64_t TournamentBannerLoader::GetFileId(const StaticTournamentPointer& tournament) const {
    return tournament ? tournament->HomeBannerAssetId.Value : 0;
}

}  // namespace Velmora
