#pragma once
#include "client/season/league/SeasonBannerChestSlot.h"
#include "client/season/league/SeasonPanelOld.h"

namespace Tessane {
class MultiSwitch;
}  // namespace Tessane

namespace Velmora {

class PlayerSeasonRankingSlot;

// The season screen. To the plain form it adds the division's sign, the player's points and neighbours in the players'
// ranking, and the banner of the first chest.
class SeasonPanel : public SeasonPanelOld {
public:
    PanelType Type() const override { return PanelType::SeasonPanel; }

private:
    void SetupSeason() override;
    void SetupPlayersRanking() override;
    void SetupBannerChestSlot(std::shared_ptr<const Bridge::SeasonChest> firstChest) override;

    Ref<MultiSwitch> _divisionImage = Field("_divisionImage");  // 0: the first division
    Ref<Label> _playerPoints = Field("_playerPoints");
    std::vector<Ref<PlayerSeasonRankingSlot>> _individualRankingSlots = Field("_individualRankingSlots");
    Ref<MultiSwitch> _noRankingPointsSwitch = Field("_noRankingPointsSwitch");
    Ref<SeasonBannerChestSlotLoader> _bannerChestSlotLoader = Field("_bannerChestSlotLoader");
    // With this one in the template, none is loaded.
    Ref<SeasonBannerChestSlot> _seasonBannerChestSlot = Field("_seasonBannerChestSlot", Optional);
};

}  // namespace Velmora
