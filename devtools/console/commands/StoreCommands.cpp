#include "services/store/Store.h"

#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerOffers.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// An offer of nothing but the typed values.
class FakeOffer final : public IOffer {
public:
    FakeOffer(int id, std::string productId, std::uint32_t subId)
        : _id(id), _productId(std::move(productId)), _subId(subId) {}

    bool IsFree() const override { return false; }
    int Id() const override { return _id; }
    std::uint32_t SubId() const override { return _subId; }
    std::string StoreProductId() const override { return _productId; }
    std::string Name() const override { return {}; }
    int Price() const override { return 0; }
    std::string Type() const override { return {}; }
    std::uint64_t GraphicAssetId() const override { return 0; }

private:
    const int _id;
    const std::string _productId;
    const std::uint32_t _subId;
};

ServiceHandle<Store> TheStore() { return GameServices::TryGetService<Store>(); }

void Initialize() {
    if (TheStore()) TheStore()->Initialize();
}

void Buy(int id, const std::string& productId, std::uint32_t subId) {
    if (TheStore()) TheStore()->Buy(std::make_shared<FakeOffer>(id, productId, subId));
}

std::string DescribeProduct(const std::string& productId) {
    const StoreProduct* product = TheStore() ? TheStore()->GetProduct(productId) : nullptr;
    return product ? product->ToString() : "<null>";
}

void BuyOffer(int id) {
    const auto game = GameServices::Game();
    const PlayerOffers::Item offer = game ? game->PlayerOffers().GetOffer(id) : nullptr;
    if (!offer) return Services::Log().Error(fmt::format("cannot get offer id: {}", id));
    if (TheStore()) TheStore()->Buy(offer);
}

CommandSet StoreCommands() {
    return {"store.",
            {{"init", &Initialize},
             {"buy", &Buy, {"id", "productId", "subId"}},
             {"store-product", &DescribeProduct, {"productId"}},
             {"buy-offer", &BuyOffer, {"id"}}}};
}

const RegisteredCommands registered{&StoreCommands};

}  // namespace
}  // namespace Velmora
