#include "game/model/rewards/Offers.h"

namespace Velmora::Bridge {

void OfferReward::List(Members& members) {
    members("en", Energy)("gems", Gems)("skin", Skin)("skin2", Skin2)("skin3", Skin3)("skin4", Skin4);
    members("c1", Amount1)("c2", Amount2)("c3", Amount3)("c4", Amount4)("pass", IsPass);
}

void Offer::List(Members& members) {
    members("i1", BackgroundAssetId)("i3", ForegroundAssetId)("i2", HomeAssetId)("i4", PopupAssetId);
    members("i5", InfoPopupAssetId)("pid", ProductId)("pr", Price)("rw", Reward)("t1", Text1)("sid", SubId);
    members("typ", Type)("cnt", BoughtCount)("exp", ExpiredTime)("lim", BuyLimit)("repl", ReplaceId);
    members("featured", Featured)("prm", _isPromoPopup)("hr_fl", _hideRewardsOnFlashPopup);
    members("as", AssetSmallId)("am", AssetMediumId)("ab", AssetBigId)("hk", QmarkTag);
}

}  // namespace Velmora::Bridge
