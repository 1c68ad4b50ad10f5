/*
 * Gives the shop's screens a view of an offer or product record that may be missing. Offer's
 * getters read the record on each call, mostly through ValueOf, and keep no results. The rewards
 * are turned into new item configs each time. Clicks on both kinds of item go through ReportClick,
 * which differs only in the flag that tells a product from an offer.
 */
#include "game/runtime/rules/Offer.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/catalogue/StaticShops.h"
#include "game/model/rewards/Offers.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

// The pointer to a member picks the field and also sets the result type, so a missing record gives
// 0 or an empty text to match.
template <class T>
T ValueOf(const Logic::Offer::Record& record, Primitive<T> Bridge::Offer::*member) {
    return record ? ((*record).*member).Value : T{};
}

// Does nothing while the services or the Gameplay service are absent, so a click can be reported
// at any time.
void ReportClick(std::int64_t id, bool isProduct) {
    if (!Services::Initialized()) return;
    if (const auto gameplay = Services::Core()->TryGetService<Gameplay>())
        gameplay->AnalyticsActions.SendBiOfferClickMessage(id, isProduct);
}

}  // namespace

namespace Logic {

// Price() is also 0 without a record, so Data has to be checked first, or an empty offer would
// count as free.
bool Offer::IsFree() const { return Data && Price() == 0; }
int Offer::Id() const { return Data ? Data->Id : 0; }
std::uint32_t Offer::SubId() const { return ValueOf(Data, &Bridge::Offer::SubId); }
std::string Offer::StoreProductId() const { return ValueOf(Data, &Bridge::Offer::ProductId); }
int Offer::Price() const { return ValueOf(Data, &Bridge::Offer::Price); }
std::string Offer::Type() const { return ValueOf(Data, &Bridge::Offer::Type); }
std::uint64_t Offer::GraphicAssetId() const { return ValueOf(Data, &Bridge::Offer::BackgroundAssetId); }
std::uint64_t Offer::ForegroundAssetId() const { return ValueOf(Data, &Bridge::Offer::ForegroundAssetId); }
std::uint64_t Offer::HomeAssetId() const { return ValueOf(Data, &Bridge::Offer::HomeAssetId); }
std::uint64_t Offer::PopupAssetId() const { return ValueOf(Data, &Bridge::Offer::PopupAssetId); }
std::uint64_t Offer::InfoPopupAssetId() const { return ValueOf(Data, &Bridge::Offer::InfoPopupAssetId); }
std::int64_t Offer::EndTimestamp() const { return ValueOf(Data, &Bridge::Offer::ExpiredTime); }
bool Offer::IsFeatured() const { return Data && Data->IsFeatured(); }
bool Offer::IsActive(std::int64_t currentTimestamp) const { return Data && Data->IsActive(currentTimestamp); }
bool Offer::CanBeBought() const { return Data && Data->CanBeBought(); }

// The fewer offers share the row, the larger the image: one gets the big asset, two the medium
// one, and any other number, 0 included, the small one.
std::uint64_t Offer::GetShopImage(int offersAmount) const {
    if (offersAmount == 1) return ValueOf(Data, &Bridge::Offer::AssetBigId);
    return ValueOf(Data, offersAmount == 2 ? &Bridge::Offer::AssetMediumId : &Bridge::Offer::AssetSmallId);
}

// Parts that are 0 are left out. Energy 50, gems 0 and one skin give two items, the energy first.
ItemConfigs Offer::GetRewards() const {
    ItemConfigs items;
    if (!Data) return items;
    const Bridge::OfferReward& reward = Data->Reward;
    if (reward.Energy.Value > 0) items.push_back(std::make_shared<EnergyItemConfig>(reward.Energy.Value));
    if (reward.Gems.Value > 0) items.push_back(std::make_shared<GemItemConfig>(reward.Gems.Value));
    for (auto& skin : GetSkinRewards()) items.push_back(std::move(skin));
    return items;
}

ItemConfigs Offer::GetSkinRewards() const {
    ItemConfigs items;
    if (!Data) return items;
    const auto add = [&](const auto& skin, const auto& amount) {
        // The skin's id decides whether the item exists; the amount is passed on as it is, even if
        // it is 0.
        if (skin.Value > 0) items.push_back(std::make_shared<SkinItemConfig>(skin.Value, amount.Value));
    };
    const Bridge::OfferReward& reward = Data->Reward;
    add(reward.Skin, reward.Amount1);
    add(reward.Skin2, reward.Amount2);
    add(reward.Skin3, reward.Amount3);
    add(reward.Skin4, reward.Amount4);
    return items;
}

void Offer::SendBiOfferClickMessage() const { ReportClick(Id(), /*isProduct=*/false); }

}  // namespace Logic

// A product without a record has the id 0, like an offer without one.
std::int64_t ShopProduct::Id() const { return Product ? Product->Id.Value : 0; }

void ShopProduct::SendBiOfferClickMessage() const { ReportClick(Id(), /*isProduct=*/true); }

}  // namespace Velmora
