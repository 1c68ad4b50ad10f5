#include "client/shop/offers/StorePrice.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "services/store/Store.h"

namespace Velmora {

static const Registered<StorePrice> registered;

void StorePrice::Setup(const IOffer& offer) {
    _productId = offer.StoreProductId();
    _isFree = offer.IsFree();
    Refresh();
}

void StorePrice::SetupProduct(std::string productId) {
    _productId = std::move(productId);
    _isFree = false;
    Refresh();
}

void StorePrice::OnEnable() {
    if (const auto store = GameServices::TryGetService<Store>()) Listen(store->InitializedEvent, &StorePrice::Refresh);
    Refresh();
}

void StorePrice::Refresh() {
    const auto store = GameServices::TryGetService<Store>();
    const StoreProduct* product = store && !_isFree && !_productId.empty() ? store->GetProduct(_productId) : nullptr;
    _price->Setup(_isFree ? _freeTag : "", _isFree ? "free" : "{0}");
    _price->SetText(product ? product->FormattedPrice : std::string());
    _priceLoading->SetState(_isFree || product);
}

}  // namespace Velmora
