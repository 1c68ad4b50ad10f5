#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class IOffer;
class StorePrice;

// Sells the premium season pass, and shows all that its track holds.
class SeasonPassBuyPanel : public GamePanel {
public:
    struct Config {
        Callback<> OnClose = {};   // unless they have pressed "buy"
        Callback<> OnBought = {};  // after the payment's status, whichever it is
    };
    PanelType Type() const override { return PanelType::SeasonPassBuyPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void Buy();
    void OnClickTooltip();

protected:
    virtual bool UseCanBeClaimedRewards() const { return false; }

private:
    void ShowRewards();
    void ShowSeason();
    void OnPaymentStatus();

    Ref<StorePrice> _price = Field("_price");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<TextSetter> _seasonNumber = Field("_seasonNumber", Optional);
    Ref<TextSetter> _seasonName = Field("_seasonName", Optional);
    Ref<MultiSwitch> _hasRewardsToClaimSwitch = Field("_hasRewardsToClaimSwitch", Optional);
    Ref<Slots> _allRewards = Field("_allRewards", Optional);
    Ref<Slots> _rewardsToClaim = Field("_rewardsToClaim", Optional);
    Ref<TextSetter> _energy = Field("_energy", Optional);
    Ref<TextSetter> _gems = Field("_gems", Optional);
    Ref<TextSetter> _attackPoints = Field("_attackPoints", Optional);
    Ref<TextSetter> _oldTime = Field("_oldTime", Optional);  // both get seconds
    Ref<TextSetter> _newTime = Field("_newTime", Optional);
    Ref<MultiSwitch> _tooltip = Field("_tooltip", Optional);

    std::shared_ptr<const IOffer> _offer;
    Config _config;
    bool _bought = false;
};

// The same for a player who has run out of energy: it sums only what they have reached, and would get at once.
class SeasonPassBuyEnergyPanel : public SeasonPassBuyPanel {
public:
    PanelType Type() const override { return PanelType::SeasonPassBuyEnergyPanel; }

protected:
    bool UseCanBeClaimedRewards() const override { return true; }
};

}  // namespace Velmora
