// What the shop's screens show and sell. Both keep their records, also when those have left the root.
#pragma once
#include "game/model/rewards/ItemConfig.h"
#include "game/runtime/IOffer.h"

namespace Velmora {

namespace Bridge {
class Offer;
class StaticShopProduct;
}  // namespace Bridge

namespace Logic {

// Something for money, or for nothing. Without a record all answers are 0, false or empty.
class Offer final : public IOffer {
public:
    using Record = std::shared_ptr<const Bridge::Offer>;
    explicit Offer(Record data, Record replacedOffer = {})
        : Data(std::move(data)), ReplacedOffer(std::move(replacedOffer)) {}

    bool IsFree() const override;
    int Id() const override;
    std::uint32_t SubId() const override;
    std::string StoreProductId() const override;
    std::string Name() const override { return {}; }
    int Price() const override;
    std::string Type() const override;
    std::uint64_t GraphicAssetId() const override;  // the background

    std::uint64_t ForegroundAssetId() const;
    std::uint64_t HomeAssetId() const;
    std::uint64_t PopupAssetId() const;
    std::uint64_t InfoPopupAssetId() const;
    std::uint64_t GetShopImage(int offersAmount) const;  // for so many offers side by side

    std::int64_t EndTimestamp() const;  // 0 or less: it has no end
    bool IsFeatured() const;
    bool IsActive(std::int64_t currentTimestamp) const;
    bool CanBeBought() const;

    ItemConfigs GetRewards() const;  // energy, gems, then the skins
    ItemConfigs GetSkinRewards() const;

    void SendBiOfferClickMessage() const;

    Record Data;
    Record ReplacedOffer;  // shown crossed out; may be null
};

}  // namespace Logic

// Energy for gems: a product of the catalogue, or a promotion while it runs.
struct ShopProduct {
    std::int64_t Id() const;
    bool IsActive(std::int64_t currentTimestamp) const { return EndTimestamp <= 0 || currentTimestamp < EndTimestamp; }
    void SendBiOfferClickMessage() const;

    std::shared_ptr<const Bridge::StaticShopProduct> Product;
    std::shared_ptr<const ShopProduct> ReplacedProduct{};  // may be null
    std::int64_t EndTimestamp = 0;                         // of the promotion
};

}  // namespace Velmora
