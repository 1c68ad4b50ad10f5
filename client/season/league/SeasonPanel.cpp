#include "client/season/league/SeasonPanel.h"

#include "client/season/SeasonHeader.h"
#include "client/season/league/LeagueRules.h"
#include "client/season/pass/PlayerSeasonRankingSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<SeasonPanel> registered;

void SeasonPanel::SetupSeason() {
    SeasonPanelOld::SetupSeason();
    _divisionImage->SetState(OwnDivision() - 1);
    const auto& points = GameServices::Data()->Player.SeasonPassData.Points;
    _playerPoints->SetText(points.Present() ? StringUtils::FormatLongNumber(points.Value) : "");
}

void SeasonPanel::SetupPlayersRanking() {
    const Bridge::Root& data = *GameServices::Data();
    const std::vector<std::int64_t> ids(data.PlayersSeasonRanking.begin(), data.PlayersSeasonRanking.end());
    _noRankingPointsSwitch->SetState(ids.empty());
    if (ids.empty()) return;

    const int count = static_cast<int>(ids.size());
    const auto own = std::ranges::find(ids, data.Player.Id.Value);
    const int ownRow = own == ids.end() ? -1 : static_cast<int>(own - ids.begin());
    const auto rows = PlayerRowsAround(ownRow, count);
    for (std::size_t slot = 0; slot < std::min(rows.size(), _individualRankingSlots.size()); ++slot) {
        const int row = rows[slot];
        _individualRankingSlots[slot]->Setup(row + 1, row < count ? ids[row] : 0, row == ownRow, /*showRewards=*/false,
                                             {});
    }
}

void SeasonPanel::SetupBannerChestSlot(std::shared_ptr<const Bridge::SeasonChest> firstChest) {
    if (!firstChest) return;
    if (_seasonBannerChestSlot) {
        _seasonBannerChestSlot->Setup(firstChest);
        return;
    }
    _bannerChestSlotLoader->LoadBundleAsync(
        GameServices::Data()->StaticChests.GetChest(firstChest->Id.Value),
        Late([firstChest](SeasonBannerChestSlot& slot) { slot.Setup(firstChest); }));
}

}  // namespace Velmora
