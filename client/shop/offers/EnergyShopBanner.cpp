#include "client/season/pass/SeasonPassBuyPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/offers/OfferParts.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

// Above the shop's energy: how much of it the player has, and how much faster it would fill with the season pass.
class EnergyShopBanner : public Component {
public:
    void BuyPass() {
        const auto data = GameServices::Data();
        if (!data || !data->Player.SeasonPassData.Present() || HasPass()) return;
        const auto showPass = [] { PanelsManager::Show(PanelType::SeasonPassPanel); };
        PanelsManager::Show(PanelType::SeasonPassBuyPanel, SeasonPassBuyPanel::Config{.OnBought = Late(showPass)});
    }

protected:
    void OnEnable() override {
        Listen<Bridge::Player>(&EnergyShopBanner::Refresh);
        Listen<Bridge::Setup>(&EnergyShopBanner::Refresh);
        Refresh();
    }

private:
    static bool HasPass() {
        return GameServices::Data()->Player.SeasonPassData.IsPremiumActive(GameServices::GetCurrentTimestamp());
    }

    void Refresh() {
        const auto data = GameServices::Data();
        if (!data) return;
        _switch->SetState(EnergyGaugeState(data->Player.Energy.Value, data->Setup.EnergyLimit.Value));
        _passActiveSwitch->SetState(HasPass());
        _oldTime->SetText(data->Setup.EnergyRenewIntervalSeconds.Value);
        _newTime->SetText(data->Setup.EnergyRenewIntervalPassSeconds.Value);
    }

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<MultiSwitch> _passActiveSwitch = Field("_passActiveSwitch");
    Ref<TextSetter> _oldTime = Field("_oldTime");  // both get seconds
    Ref<TextSetter> _newTime = Field("_newTime");
};

const Registered<EnergyShopBanner> registered{{"BuyPass", &EnergyShopBanner::BuyPass}};

}  // namespace
}  // namespace Velmora
