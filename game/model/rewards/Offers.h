#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

class OfferReward : public Entity {
public:
    Plain<std::int64_t> Energy, Gems;
    Plain<std::int64_t> Skin, Skin2, Skin3, Skin4;  // ids in the catalogue
    Plain<std::int64_t> Amount1, Amount2, Amount3, Amount4;
    Plain<int> IsPass;  // the season pass comes with it

protected:
    void List(Members& members) override;
};

// Something that the shop sells for money, or gives away.
class Offer : public Entity {
public:
    bool IsFeatured() const { return Featured.Value > 0; }
    bool IsActive(std::int64_t now) const { return ExpiredTime.Value <= 0 || now < ExpiredTime.Value; }
    bool CanBeBought() const { return BuyLimit.Value <= 0 || BoughtCount.Value < BuyLimit.Value; }
    bool ShowPromoPopup() const { return _isPromoPopup.Value > 0; }
    bool HideRewardsOnFlashPopup() const { return _hideRewardsOnFlashPopup.Value > 0; }
    bool ShowInfoOfferPopup() const { return InfoPopupAssetId.Value != 0; }

    int Id = 0;
    Primitive<std::uint64_t> BackgroundAssetId, ForegroundAssetId, HomeAssetId, PopupAssetId, InfoPopupAssetId;
    Primitive<std::string> ProductId;  // in the store
    Primitive<int> Price;              // 0: free
    OfferReward Reward;
    Primitive<std::string> Text1;
    Primitive<std::uint32_t> SubId;  // sent with a pending purchase
    Primitive<std::string> Type;
    Primitive<int> BoughtCount;
    Primitive<std::int64_t> ExpiredTime;
    Primitive<int> BuyLimit;
    Primitive<std::int64_t> ReplaceId;  // the offer whose place it takes
    Primitive<int> Featured;
    Primitive<std::uint64_t> AssetSmallId, AssetMediumId, AssetBigId;
    Primitive<std::string> QmarkTag;  // of the help text's translation

protected:
    void List(Members& members) override;

private:
    Primitive<int> _isPromoPopup, _hideRewardsOnFlashPopup;
};

class Offers : public Map<int, Offer> {};

}  // namespace Velmora::Bridge
