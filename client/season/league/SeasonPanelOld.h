#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class Slots;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class SeasonChest;
}  // namespace Bridge
class SeasonPanelChestSlot;
class SeasonRankingSlot;

// The season screen in its plain form: the guilds around the own one, and the chests on offer. Its SeasonHeader shows
// title and countdown.
class SeasonPanelOld : public GamePanel {
public:
    PanelType Type() const override { return PanelType::SeasonPanelOld; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

protected:
    void OnEnable() override;
    virtual void SetupSeason() { SetupChests(); }
    virtual void SetupPlayersRanking() {}
    virtual void SetupBannerChestSlot(std::shared_ptr<const Bridge::SeasonChest> /*firstChest*/) {}

private:
    void SetupRanking();
    void SetupChests();

    std::vector<Ref<SeasonRankingSlot>> _rankingSlots = Field("_rankingSlots");
    std::vector<Ref<SeasonPanelChestSlot>> _preCreatedChestSlots = Field("_preCreatedChestSlots");
    Ref<Slots> _chestSlots = Field("_chestSlots", Optional);  // for the chests beyond those
};

}  // namespace Velmora
