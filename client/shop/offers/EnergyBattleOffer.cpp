#include "client/shop/offers/EnergyBattleOffer.h"

#include "client/shop/offers/PurchaseFlow.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticShops.h"

namespace Velmora {

static const Registered<EnergyBattleOffer> registered{{"Buy", &EnergyBattleOffer::Buy}};

void EnergyBattleOffer::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _product = config.As<Config>().Product;
    if (!_product) return;
    const auto& record = _product->Product;
    _icon->LoadAssetAsync(record ? record->AssetId.Value : 0);
    _price->SetText(record ? record->GemsPrice.Value : 0);
    _energyValue->SetText(EnergyOf(_product));
    ShowAmountIfAny(EnergyOf(_product->ReplacedProduct), *_oldEnergyValue, *_oldValueSwitch);
    CloseAt(_product->EndTimestamp);
}

void EnergyBattleOffer::Buy() { BuyEnergy(_product, *_price, this); }

}  // namespace Velmora
